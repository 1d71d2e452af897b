import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { platform, useTimeout } from '@/core';
import { styleConstants } from '@/ui';

const leavingTime = platform.select({ android: 500, ios: 300 });
const slowAfter = 5000;

/** Covers the score until it can be played. */
export function ScoreLoadingPlaceholder({ isLoading }: { isLoading: boolean }) {
  const [isShown, setIsShown] = useState(isLoading);
  const [isSlow, setIsSlow] = useState(false);
  if (isLoading && !isShown) setIsShown(true);

  useTimeout(() => setIsSlow(true), slowAfter, isLoading);
  useTimeout(() => setIsShown(false), leavingTime, !isLoading);

  if (!isShown) return null;
  return (
    <View style={[styles.cover, !isLoading && styles.leaving]}>
      <ActivityIndicator size="large" color={styleConstants.COLOR_LINK} />
      {isSlow && <Text style={styles.text}>Score is loading, it may take a while...</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 32,
    backgroundColor: 'white',
  },
  leaving: { opacity: 0, pointerEvents: 'none' },
  text: { marginTop: 20, color: styleConstants.COLOR_LINK, fontSize: 16, textAlign: 'center' },
});
