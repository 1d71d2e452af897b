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
const screens = createStateOutsideStore('device', () => ({
  /** Number of score screens in front. For a moment, it's 2 when one opens on top of another. */
  focusedCount: 0,
  timer: undefined as ReturnType<typeof setTimeout> | undefined,
}));

function turnLater(change: () => void, delay: number) {
  clearTimeout(screens.timer);
  screens.timer = setTimeout(change, delay);
}

function allowTurning() {
  screens.focusedCount++;
  turnLater(Orientation.unlockAllOrientations, unlockDelay);
  return () => {
    screens.focusedCount--;
    if (!screens.focusedCount) turnLater(Orientation.lockToPortrait, lockDelay);
  };
}

/** Keeps the display on while a score is open, and lets it rotate while the score is in front. */
export function useInitScore() {
  const [keepAwake] = useValues([getScreenKeepAwakeStatus]);
  const appState = useAppState();
  const isAwake = keepAwake && appState === 'active';
  // Repeat this on focus, because another score screen lets the display turn off when it closes.
  useOnFocus(() => GeneralModule.keepAwake(isAwake), [isAwake]);
  useEffect(() => () => GeneralModule.keepAwake(false), []);
  useOnFocus(() => allowTurning(), []);
}
