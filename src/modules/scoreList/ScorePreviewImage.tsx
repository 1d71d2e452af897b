import { Image, StyleSheet, View } from 'react-native';
import { getLocalScoreRelativePath } from '@/modules/score/scoreFiles';
import { AppIcon, brandColors } from '@/ui';
import { BadgeElements, type BadgeElementsProps } from './badges';

interface Props extends BadgeElementsProps {
  /** An address, or the name of a file beside the saved scores. */
  url?: string | null;
  blocked?: boolean;
  size?: number;
}

export const getPreviewUri = (url: string) =>
  url.startsWith('http') ? url.replace('@180', '@720') : getLocalScoreRelativePath(url, true);

/** The top of a score's first page. The box has its size before the picture comes. */
export const ScorePreviewImage = ({ url, blocked, size = 132, ...badges }: Props) => (
  <View style={[styles.box, { width: size, height: size }]}>
    {url ? (
      <Image source={{ uri: getPreviewUri(url) }} resizeMode="cover" style={styles.page} />
    ) : (
      <AppIcon icon="noteIcon" brandTint="contentSecondary" resizeMode="contain" style={styles.note} />
    )}
    {!!blocked && <View style={[StyleSheet.absoluteFill, styles.veil]} />}
    <BadgeElements {...badges} />
  </View>
);

const styles = StyleSheet.create({
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: 1,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: brandColors.strokeDefault,
  },
  page: { position: 'absolute', top: 10, width: '100%', height: '130%' },
  note: { width: 40, height: 40 },
  veil: { backgroundColor: brandColors.strokeDefault },
});
