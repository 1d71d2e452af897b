import { useEffect } from 'react';
import { GeneralModule } from '@platform';
import { useAppState } from '@/core';
import { getScreenKeepAwakeStatus } from '@/legacy/settings';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { createStateOutsideStore, useValues } from '@/store';
import { Orientation } from '@/system';

/** Delays in ms before rotation is allowed or locked, so that the display doesn't rotate during a screen transition. */
const unlockDelay = 500;
const lockDelay = 1000;

/** Shared by all score screens. When one of them allows or locks rotation, it cancels the pending change of another. */
const rotationState = createStateOutsideStore('device', () => ({
  /** Number of score screens in front. For a moment, it's 2 when one opens on top of another. */
  focusedCount: 0,
  timer: undefined as ReturnType<typeof setTimeout> | undefined,
}));

function scheduleRotationChange(applyChange: () => void, delay: number) {
  clearTimeout(rotationState.timer);
  rotationState.timer = setTimeout(applyChange, delay);
}

function allowRotation() {
  rotationState.focusedCount++;
  scheduleRotationChange(Orientation.unlockAllOrientations, unlockDelay);
  return () => {
    rotationState.focusedCount--;
    if (!rotationState.focusedCount) scheduleRotationChange(Orientation.lockToPortrait, lockDelay);
  };
}

/** Keeps the display on while a score is open, and lets it rotate while the score is in front. */
export function useInitScore() {
  const [isKeepAwakeEnabled] = useValues([getScreenKeepAwakeStatus]);
  const appState = useAppState();
  const shouldKeepAwake = isKeepAwakeEnabled && appState === 'active';
  // Repeat this on focus, because another score screen lets the display turn off when it closes.
  useOnFocus(() => GeneralModule.keepAwake(shouldKeepAwake), [shouldKeepAwake]);
  useEffect(() => () => GeneralModule.keepAwake(false), []);
  useOnFocus(allowRotation, []);
}
