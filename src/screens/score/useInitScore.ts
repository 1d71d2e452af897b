import { useCallback, useEffect } from 'react';
import { GeneralModule } from '@platform';
import { useAppState } from '@/core';
import { getScreenKeepAwakeStatus } from '@/legacy/settings';
import { useFocusEffect } from '@/modules/navigation/navigationHooks';
import { createModuleState, useValues } from '@/store';
import { Orientation } from '@/system';

/** In ms: a turn must not disturb the way from screen to screen. */
const unlockDelay = 500;
const lockDelay = 1000;

/** All score screens share one timer, so that the last word holds. */
const screens = createModuleState('device', () => ({
  /** Those in front: one, or none. */
  focused: new Set<object>(),
  timer: undefined as ReturnType<typeof setTimeout> | undefined,
}));

function turnLater(change: () => void, delay: number) {
  clearTimeout(screens.timer);
  screens.timer = setTimeout(change, delay);
}

function allowTurning() {
  const screen = {};
  screens.focused.add(screen);
  turnLater(Orientation.unlockAllOrientations, unlockDelay);
  return () => {
    screens.focused.delete(screen);
    if (!screens.focused.size) turnLater(Orientation.lockToPortrait, lockDelay);
  };
}

/** While a score is open the display stays on, and while it's in front it may be turned. */
export function useInitScore() {
  const [keepAwake] = useValues([getScreenKeepAwakeStatus]);
  const appState = useAppState();
  const isAwake = keepAwake && appState === 'active';
  // Another score's screen may have let the display go meanwhile.
  useFocusEffect(useCallback(() => GeneralModule.keepAwake(isAwake), [isAwake]));
  useEffect(() => () => GeneralModule.keepAwake(false), []);
  useFocusEffect(useCallback(() => allowTurning(), []));
}
