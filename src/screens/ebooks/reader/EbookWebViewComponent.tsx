/*
 * Shows the web page of a songbook under a loader until it is fit to be seen. The web view is
 * mounted at once but transparent, so it can load. When loading ends, `hasLoaded` starts the
 * timer, and `reveal` then removes the loader and fades the pages in.
 */
import { useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { WebView } from '@platform';
import { useTimeout } from '@/core';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { Loader } from '@/ui';

/** Delay in ms before a loaded songbook is shown, because its layout still changes. */
const revealDelay = 2500;
const fadeDuration = 600;

export function EbookWebViewComponent({ ebookUrl }: { ebookUrl: string }) {
  const [hasLoaded, setHasLoaded] = useState(false);
  const [isLoaderShown, setIsLoaderShown] = useState(true);
  // The initializer creates one animated value and keeps it across renders, so a render during the
  // fade doesn't restart it from 0.
  const [opacity] = useState(() => new Animated.Value(0));

  function reveal() {
    setIsLoaderShown(false);
    Animated.timing(opacity, { toValue: 1, duration: fadeDuration, useNativeDriver: false }).start();
  }
  useTimeout(reveal, revealDelay, hasLoaded);

  function onLoadEnd() {
    reportEvent(AnalyticsEvents.SONGBOOKS_PLAYER_SHOW);
    setHasLoaded(true);
  }

  return (
    <>
      <Animated.View style={[styles.pages, { opacity }]}>
        <WebView source={{ uri: ebookUrl }} androidLayerType="hardware" onLoadEnd={onLoadEnd} />
      </Animated.View>
      {isLoaderShown && <Loader />}
    </>
  );
}

const styles = StyleSheet.create({ pages: { flex: 1 } });
