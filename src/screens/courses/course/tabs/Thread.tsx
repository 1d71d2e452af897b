import { Image, Pressable, StyleSheet, Text, View } from 'react-native';
import { translate } from '@/locale';
import type { CourseComment } from '@/records/courseRecords';
import { formatDate } from '@/records/relativeDate';
import { colors, images, TouchableElement } from '@/ui';
import { AuthorName, Avatar, Message } from './commentParts';

const TruncatedThreadElement = ({ reply }: { reply: CourseComment }) => (
  <View style={styles.reply}>
    <View style={styles.line}>
      <Avatar user={reply.user} size={20} />
      <AuthorName user={reply.user} style={styles.link} />
      <Text style={styles.date}>{`• ${formatDate(Number(reply.date_created))}`}</Text>
    </View>
    <Message comment={reply} numberOfLines={2} style={styles.message} />
  </View>
);

/** The preview of a comment's replies, the latest first. */
export const Thread = ({ replies, onPress }: { replies: CourseComment[]; onPress: () => void }) => (
  <Pressable
    role="group"
    aria-label={translate('screen_comments.replies_count', { count: replies.length })}
    onPress={onPress}
    style={styles.block}
  >
    {replies.toReversed().map((reply) => (
      <TruncatedThreadElement key={reply.id} reply={reply} />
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
