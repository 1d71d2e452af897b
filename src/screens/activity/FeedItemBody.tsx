/*
 * Renders the text form of a feed entry, with nested tap targets. A tap on the body runs the
 * action chosen by the entry's verb, while the title, the author's name and the comment buttons
 * have actions of their own. The actions come from the parent, so this code neither navigates nor
 * checks ids.
 */
import { StyleSheet, Text, View } from 'react-native';
import { ActivityVerb, type FeedEntry } from '@/legacy/activity';
import { CommentButtons } from '@/modules/comments/CommentButtons';
import { colors, CommonTouchable } from '@/ui';
import type { EntryNavigation } from './useEntryNavigation';

interface Props {
  item: FeedEntry;
  actions: EntryNavigation;
}

/**
 * Verbs that aren't listed give undefined. The body then has no action, but the links and buttons
 * inside it still work.
 */
const actionByVerb: Record<number, keyof EntryNavigation | undefined> = {
  [ActivityVerb.SCORE_COMMENTED]: 'openComments',
  [ActivityVerb.COMMENT_REPLIED]: 'openComments',
  [ActivityVerb.FAVORITE_COMMENTED]: 'openComments',
  [ActivityVerb.SCORE_FAVORITED]: 'openActor',
};

/** Shows a feed entry as text: the score's title, the comment and its likes. Used if the score record has no id. */
export function FeedItemBody({ item, actions }: Props) {
  const { scoreTitle, firstBody, data } = item;
  // -1 stands for "no count", because 0 is a real one: a comment without likes still gets its
  // buttons, and an entry without `likesCount` gets none.
  const { likesCount = -1 } = data;
  // Without a title, a comment and a count there is nothing to show, so don't leave an empty tap
  // target below the header.
  if (!scoreTitle && !firstBody && likesCount < 0) return null;
  const actionName = actionByVerb[item.verb];

  // The body isn't a button itself, because it contains buttons. Keyboard users reach those instead.
  return (
    <CommonTouchable
      accessibilityRole="none"
      focusable={false}
      activeOpacity={0.4}
      onPress={actionName && actions[actionName]}
      style={styles.body}
    >
      {!!scoreTitle && <FeedScoreShortInfo item={item} actions={actions} />}
      {!!firstBody && <Text style={styles.text}>{firstBody}</Text>}
      {likesCount >= 0 && (
        <CommentButtons likesCount={likesCount} onLike={actions.openComments} onReply={actions.openComments} />
      )}
    </CommonTouchable>
  );
}

/**
 * Title and author are separate links, so each can shrink and wrap. The non-breaking space keeps
 * "by" and the name on one line.
 */
const FeedScoreShortInfo = ({ item: { scoreTitle, scoreAuthorName }, actions }: Props) => (
  <View style={styles.line}>
    <CommonTouchable onPress={actions.openScore} style={styles.link}>
      <Text style={[styles.text, styles.title]}>{scoreTitle}</Text>
    </CommonTouchable>
    {!!scoreAuthorName && (
      <CommonTouchable onPress={actions.openAuthor} style={styles.link}>
        <Text style={styles.text}>
          {' by\u00a0'}
          <Text style={styles.author}>{scoreAuthorName}</Text>
        </Text>
      </CommonTouchable>
    )}
  </View>
);

const styles = StyleSheet.create({
  body: { gap: 4 },
  line: { flexDirection: 'row', flexWrap: 'wrap' },
  link: { flexShrink: 1 },
  text: { color: colors.text900, fontSize: 14, lineHeight: 20 },
  title: { color: colors.link },
  author: { fontWeight: '500' },
});
