import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useOnReconnect } from '@/core';
import { getLocalScoreRelativePath } from '@/modules/score/scoreFiles';
import { AppIcon, brandColors } from '@/ui';
import { BadgeElements, type BadgeElementsProps } from './badges';

interface Props extends BadgeElementsProps {
  /** URL, or the name of a file in the folder of the saved scores. */
  url?: string | null;
  /** Path of a local file to show if `url` can't be loaded. */
  localPath?: string;
  blocked?: boolean;
  size?: number;
}

export const getPreviewUri = (url: string) =>
  url.startsWith('http') ? url.replace('@180', '@720') : getLocalScoreRelativePath(url, true);

/** Shows the image or, if it can't be loaded, its local copy or a note icon. */
function Page({ url, localPath }: Pick<Props, 'url' | 'localPath'>) {
  // Count failures for each URL, because lists reuse a row for other scores.
  const [failures, setFailures] = useState({ url, count: 0 });
  const failureCount = failures.url === url ? failures.count : 0;
  const uri = url && [getPreviewUri(url), localPath][failureCount];
  const tryNextSource = () => setFailures({ url, count: failureCount + 1 });
  useOnReconnect(() => {
    if (failureCount) setFailures({ url, count: 0 });
  });
  if (!uri) return <AppIcon icon="noteIcon" brandTint="contentSecondary" resizeMode="contain" style={styles.note} />;
  return <Image source={{ uri }} onError={tryNextSource} resizeMode="cover" style={styles.page} />;
}

/** The top of a score's first page. Its size is fixed, so nothing shifts when the image loads. */
export const ScorePreviewImage = ({ url, localPath, blocked, size = 132, ...badgeProps }: Props) => (
  <View style={[styles.box, { width: size, height: size }]}>
    <Page url={url} localPath={localPath} />
    {!!blocked && <View style={[StyleSheet.absoluteFill, styles.overlay]} />}
    <BadgeElements {...badgeProps} />
  </View>
);

const styles = StyleSheet.create({
  box: {
    flexShrink: 1,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: 1,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: brandColors.strokeDefault,
  },
  page: { position: 'absolute', top: 10, width: '100%', height: '130%' },
  note: { width: 40, height: 40 },
  overlay: { backgroundColor: brandColors.strokeDefault },
});
