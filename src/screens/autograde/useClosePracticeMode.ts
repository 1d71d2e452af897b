import { useCallback } from 'react';
import { useIsFocused } from '@react-navigation/native';
import { useTimeout } from '@/core';
import { autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { useAppNavigation, useBackPress } from '@/modules/navigation/navigationHooks';
import { useActions, useValues } from '@/store';
import { Orientation } from '@/system';

/** Delays in ms. Rotation is allowed first, so that the display rotates back before the score screen appears. */
const unlockDelay = 500;
const leaveDelay = 1500;

/** Returns a function that closes practice mode after a delay. The back button does the same. */
export function useClosePracticeMode() {
  const { goBack } = useAppNavigation();
  const [isClosing] = useValues([autogradeStoreChunk.props.getGracefullyClosingScreen]);
  const { setGracefullyClosingScreen } = useActions(autogradeStoreChunk.actions);
  const close = useCallback(() => void setGracefullyClosingScreen(true), [setGracefullyClosingScreen]);

  useTimeout(Orientation.unlockAllOrientations, unlockDelay, isClosing);
  // If a link has opened another screen meanwhile, wait until the user comes back from it.
  useTimeout(goBack, leaveDelay, useIsFocused() && isClosing);
  useBackPress(close);
  return { isClosing, close };
}
