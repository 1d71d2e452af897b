import { useCallback, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useReconnection } from '@/core';
import { getLocalScoreRelativePath } from '@/modules/score/scoreFiles';
import { AppIcon, brandColors } from '@/ui';
import { BadgeElements, type BadgeElementsProps } from './badges';

interface Props extends BadgeElementsProps {
  /** An address, or the name of a file beside the saved scores. */
  url?: string | null;
  /** A file on the device, for when the picture doesn't come. */
  copy?: string;
  blocked?: boolean;
  size?: number;
}

export const getPreviewUri = (url: string) =>
  url.startsWith('http') ? url.replace('@180', '@720') : getLocalScoreRelativePath(url, true);

/** The picture, else its copy, else a note. */
function Page({ url, copy }: Pick<Props, 'url' | 'copy'>) {
  // A list uses a row again for another score: failures count for one address.
  const [failed, setFailed] = useState({ url, times: 0 });
  const times = failed.url === url ? failed.times : 0;
  const uri = url && [getPreviewUri(url), copy][times];
  // The image loads anew for every other handler.
  const tryNext = useCallback(() => setFailed({ url, times: times + 1 }), [url, times]);
  useReconnection(() => {
    if (times) setFailed({ url, times: 0 });
  });
  if (!uri) return <AppIcon icon="noteIcon" brandTint="contentSecondary" resizeMode="contain" style={styles.note} />;
  return <Image source={{ uri }} onError={tryNext} resizeMode="cover" style={styles.page} />;
}

/** The top of a score's first page. The box has its size before the picture comes. */
export const ScorePreviewImage = ({ url, copy, blocked, size = 132, ...badges }: Props) => (
  <View style={[styles.box, { width: size, height: size }]}>
    <Page url={url} copy={copy} />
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
