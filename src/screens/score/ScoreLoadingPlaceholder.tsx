/*
 * Covers its parent with a spinner while a score is loading, and adds a text if that takes long.
 * The delay is passed to useTimeout together with isLoading, so the wait is tied to the loading
 * state.
 */
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useTimeout } from '@/core';
import { styleConstants } from '@/ui';

const slowLoadingDelay = 5000;

export function ScoreLoadingPlaceholder({ isLoading }: { isLoading: boolean }) {
  const [isSlow, setIsSlow] = useState(false);
  useTimeout(() => setIsSlow(true), slowLoadingDelay, isLoading);
  // Comes after the hooks, which have to run even when nothing is shown.
  if (!isLoading) return null;
  return (
    <View style={styles.cover}>
      <ActivityIndicator size="large" color={styleConstants.COLOR_LINK} />
      {isSlow && <Text style={styles.text}>Score is loading, it may take a while...</Text>}
    </View>
  );
}

/**
 * The opaque background hides a viewer rendered beneath it until the score has loaded.
 */
const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 32,
    backgroundColor: 'white',
  },
  text: { marginTop: 20, color: styleConstants.COLOR_LINK, fontSize: 16, textAlign: 'center' },
});
