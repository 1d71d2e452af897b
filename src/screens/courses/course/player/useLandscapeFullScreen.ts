import { useEffect, useEffectEvent, useRef } from 'react';
import { Orientation } from '@/system';
import type { Playback } from './playback';

/**
 * Enters full screen when the phone is rotated to landscape, and exits it in portrait. Returns a function that toggles
 * full screen. After it enters full screen, rotating the phone doesn't exit it. After it exits full screen, rotating
 * has no effect until the user has held the phone upright.
 */
export function useLandscapeFullScreen({ state, setFullScreen }: Playback, isFocused: boolean) {
  const lastOrientation = useRef('');
  const lockFullScreen = useRef(false);

  const followInterface = useEffectEvent((orientation: string) => {
    if (orientation === 'UNKNOWN' || orientation === lastOrientation.current) return;
    lastOrientation.current = orientation;
    state.set({ showSettings: false });
    if (orientation.includes('LANDSCAPE') && isFocused) setFullScreen(true);
    if (orientation.includes('PORTRAIT') && isFocused) setFullScreen(false);
  });

  const followDevice = useEffectEvent((orientation: string) => {
    if (isFocused && !lockFullScreen.current && orientation.includes('PORTRAIT')) Orientation.unlockAllOrientations();
  });

  useEffect(() => {
    const onInterface = (orientation: string) => followInterface(orientation);
    const onDevice = (orientation: string) => followDevice(orientation);
    Orientation.unlockAllOrientations();
    Orientation.addOrientationListener(onInterface);
    Orientation.addDeviceOrientationListener(onDevice);
    return () => {
      Orientation.removeOrientationListener(onInterface);
      Orientation.removeDeviceOrientationListener(onDevice);
      Orientation.lockToPortrait();
    };
  }, []);

  return function toggleFullScreen() {
    const toFullScreen = !state.get().fullScreen;
    lockFullScreen.current = toFullScreen;
    if (toFullScreen) Orientation.lockToLandscape();
    else Orientation.lockToPortrait();
    setFullScreen(toFullScreen);
  };
}
