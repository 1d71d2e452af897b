import { Image, Pressable, StyleSheet, Text, View } from 'react-native';
import { translate } from '@/locale';
import type { CourseComment } from '@/records/courseRecords';
import { formatDate } from '@/records/relativeDate';
import { colors, images, TouchableElement } from '@/ui';
import { AuthorName, Avatar, type GetRowRef, CommentText } from './commentParts';

interface ElementProps {
  reply: CourseComment;
  getRowRef: GetRowRef;
}

const TruncatedThreadElement = ({ reply, getRowRef }: ElementProps) => (
  <View ref={getRowRef(reply.id)} style={styles.reply}>
    <View style={styles.line}>
      <Avatar user={reply.user} size={20} />
      <AuthorName user={reply.user} style={styles.link} />
      <Text style={styles.date}>{`• ${formatDate(Number(reply.date_created))}`}</Text>
    </View>
    <CommentText comment={reply} numberOfLines={2} style={styles.message} />
  </View>
);

interface Props {
  replies: CourseComment[];
  getRowRef: GetRowRef;
  onPress: () => void;
}

/** The preview of a comment's replies, the latest first. */
export const Thread = ({ replies, getRowRef, onPress }: Props) => (
  <Pressable
    role="group"
    aria-label={translate('screen_comments.replies_count', { count: replies.length })}
    onPress={onPress}
    style={styles.block}
  >
    {replies.toReversed().map((reply) => (
      <TruncatedThreadElement key={reply.id} reply={reply} getRowRef={getRowRef} />
    ))}
    {replies.length > 1 && (
      <TouchableElement onPress={onPress} style={[styles.reply, styles.line]}>
        <Text style={styles.link}>{`View all ${replies.length} replies`}</Text>
        <Image source={images.arrowForwardXs} tintColor={colors.link} resizeMode="contain" style={styles.arrow} />
      </TouchableElement>
    )}
  </Pressable>
);

const styles = StyleSheet.create({
  block: { marginTop: 12, borderRadius: 8, backgroundColor: colors.bgHighlight },
  reply: { padding: 8 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  link: { fontSize: 14, fontWeight: 'bold', color: colors.link },
  date: { flexShrink: 0, fontSize: 14, color: colors.gray500 },
  message: { marginTop: 6, fontSize: 16, lineHeight: 22, color: colors.text900 },
  arrow: { width: 14, height: 14 },
});
