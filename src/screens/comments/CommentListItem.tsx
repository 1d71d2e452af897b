import { StyleSheet, Text, View } from 'react-native';
import { translate } from '@/locale';
import { CommentButtons } from '@/modules/comments/CommentButtons';
import { parseText } from '@/modules/comments/commentLinks';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import type { CommentRow, ScoreComment } from '@/records/commentList';
import { formatDate } from '@/records/relativeDate';
import { colors, CommonTouchable, TertiaryButton, UserAvatar } from '@/ui';

interface Props extends CommentRow {
  comment: ScoreComment;
  onLike: (id: number, isLiked: boolean) => void;
  onReply: (comment: ScoreComment) => void;
  onOpenThread: (threadId: number) => void;
}

export function CommentListItem({ id, comment, hiddenReplyCount, onLike, onReply, onOpenThread }: Props) {
  const { navigate } = useAppNavigation();

  const { user } = comment;
  const openProfile = () => navigate(Screen.profileMain, { userId: user.id, userName: user.name });
  return (
    <View testID="comment" style={[styles.row, comment.isReply && styles.reply]}>
      <CommonTouchable aria-label={user.name || translate('bottom_bar.profile_tab')} onPress={openProfile}>
        <UserAvatar uri={user.image} />
      </CommonTouchable>
      <View style={styles.column}>
        <View style={styles.header}>
          {/* The name can't be focused, because the avatar beside it opens the same profile. */}
          {!!user.name && (
            <Text numberOfLines={1} onPress={openProfile} style={styles.name}>
              {user.name}
            </Text>
          )}
          <Text style={styles.date}>{formatDate(comment.dateCreatedAt)}</Text>
        </View>
        <Text style={styles.text}>{parseText(comment.text)}</Text>
        <CommentButtons
          likesCount={comment.likesCount}
          isLiked={!!comment.isLiked}
          onLike={() => onLike(id, !comment.isLiked)}
          onReply={() => onReply(comment)}
        />
        {hiddenReplyCount > 0 && (
          <TertiaryButton
            size="small"
            text={translate('screen_comments.replies_count', { count: hiddenReplyCount })}
            onPress={() => onOpenThread(id)}
            style={styles.replies}
          />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 12,
    width: '100%',
    maxWidth: 540,
    marginHorizontal: 'auto',
    paddingHorizontal: 20,
    paddingBottom: 12,
  },
  reply: { paddingStart: 20 + 64 },
  column: { flex: 1, gap: 2 },
  header: { flexDirection: 'row', gap: 8 },
  name: { maxWidth: '60%', color: colors.text900, fontSize: 12, fontWeight: '500', lineHeight: 16 },
  date: { flexShrink: 1, color: colors.gray500, fontSize: 12, lineHeight: 16 },
  text: { color: colors.text900, fontSize: 16, lineHeight: 24 },
  replies: { alignSelf: 'flex-start', marginHorizontal: 0 },
});
