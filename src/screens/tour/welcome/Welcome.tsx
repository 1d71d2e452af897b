import { useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { useTimeout } from '@/core';
import { useTimingAnimation } from '../parts/motion';
import { TourStartComponent } from './TourStartComponent';

const fadeIn = 600;
const fadeOut = 500;

/** Shows the welcome on top of the other steps, and unmounts it once it has faded out. */
export function Welcome({ isShown, isRebrandingExp }: { isShown: boolean; isRebrandingExp: boolean }) {
  const [isThere, setIsThere] = useState(isShown);
  const opacity = useTimingAnimation({ from: 0, to: isShown ? 1 : 0, duration: isShown ? fadeIn : fadeOut });
  useTimeout(() => setIsThere(isShown), fadeOut, isThere !== isShown);

  if (!isShown && !isThere) return null;
  return (
    <Animated.View aria-hidden={!isShown} style={[StyleSheet.absoluteFill, !isShown && styles.leaving, { opacity }]}>
      <TourStartComponent isRebrandingExp={isRebrandingExp} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({ leaving: { pointerEvents: 'none' } });
