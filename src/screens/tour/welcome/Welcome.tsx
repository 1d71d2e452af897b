/*
 * Fades the welcome in and out, and keeps it mounted during the fade-out by tracking `isMounted`
 * separately from `isShown`.
 */
import { useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { useTimeout } from '@/core';
import { useTimingAnimation } from '../parts/motion';
import { TourStartComponent } from './TourStartComponent';

const fadeInDuration = 600;
const fadeOutDuration = 500;

/** Shows the welcome on top of the other steps, and unmounts it once it has faded out. */
export function Welcome({ isShown, isRebrandingExp }: { isShown: boolean; isRebrandingExp: boolean }) {
  const [isMounted, setIsMounted] = useState(isShown);
  const opacity = useTimingAnimation({
    from: 0,
    to: isShown ? 1 : 0,
    duration: isShown ? fadeInDuration : fadeOutDuration,
  });
  // Runs only while the two flags differ. After hiding, it unmounts the content at 500 ms, when
  // the fade ends.
  useTimeout(() => setIsMounted(isShown), fadeOutDuration, isMounted !== isShown);

  if (!isShown && !isMounted) return null;
  return (
    <Animated.View aria-hidden={!isShown} style={[StyleSheet.absoluteFill, !isShown && styles.leaving, { opacity }]}>
      <TourStartComponent isRebrandingExp={isRebrandingExp} />
    </Animated.View>
  );
}

/**
 * Lets touches reach the step below during the fade-out.
 */
const styles = StyleSheet.create({ leaving: { pointerEvents: 'none' } });
