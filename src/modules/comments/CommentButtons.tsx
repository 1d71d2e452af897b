/*
 * Shows the like and reply buttons in a row that wraps if space is short, and leaves the actions
 * to the callbacks.
 */
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { icons, TertiaryButton } from '@/ui';

interface Props {
  likesCount: number;
  isLiked?: boolean;
  onLike: () => void;
  onReply: () => void;
}

/**
 * With 0 likes the button shows the label instead of a number. With 3 it shows "3", and screen
 * readers get the label followed by "3".
 */
export function CommentButtons({ likesCount, isLiked, onLike, onReply }: Props) {
  const likeLabel = translate('screen_comments.likes');
  return (
    <View style={styles.row}>
      <TertiaryButton
        {...buttonProps}
        icon={icons().likeIcon}
        text={likesCount ? String(likesCount) : likeLabel}
        accessibilityLabel={likesCount ? `${likeLabel}, ${likesCount}` : likeLabel}
        aria-pressed={isLiked}
        onPress={onLike}
      />
      <TertiaryButton
        {...buttonProps}
        icon={icons().iconAnswer}
        text={translate('screen_comments.reply')}
        onPress={onReply}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24 },
  button: { marginHorizontal: 0 },
});

/**
 * Has to stay below `styles`, which it reads as soon as the module loads.
 */
const buttonProps = { variant: 'subdued-inline', size: 'small', style: styles.button } as const;
