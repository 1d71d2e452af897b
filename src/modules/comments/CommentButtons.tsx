import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { icons, TertiaryButton } from '@/ui';

interface Props {
  likesCount: number;
  isLiked?: boolean;
  onLike: () => void;
  onReply: () => void;
}

export function CommentButtons({ likesCount, isLiked, onLike, onReply }: Props) {
  const like = translate('screen_comments.likes');
  return (
    <View style={styles.row}>
      <TertiaryButton
        {...look}
        icon={icons().likeIcon}
        text={likesCount ? String(likesCount) : like}
        accessibilityLabel={likesCount ? `${like}, ${likesCount}` : like}
        aria-pressed={isLiked}
        onPress={onLike}
      />
      <TertiaryButton {...look} icon={icons().iconAnswer} text={translate('screen_comments.reply')} onPress={onReply} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24 },
  button: { marginHorizontal: 0 },
});

const look = { variant: 'subdued-inline', size: 'small', style: styles.button } as const;
