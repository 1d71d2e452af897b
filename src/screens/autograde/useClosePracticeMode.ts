import { useCallback } from 'react';
import { useIsFocused } from '@react-navigation/native';
import { useTimeout } from '@/core';
import { autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { useAppNavigation, useBackPress } from '@/modules/navigation/navigationHooks';
import { useActions, useValues } from '@/store';
import { Orientation } from '@/system';

/** In ms: the display has turned back before the score screen shows. */
const unlockDelay = 500;
const leaveDelay = 1500;

/** Closing takes its time, and begins once however often it is asked for. The back key asks for it, too. */
export function useClosePracticeMode() {
  const { goBack } = useAppNavigation();
  const [isClosing] = useValues([autogradeStoreChunk.props.getGracefullyClosingScreen]);
  const { setGracefullyClosingScreen } = useActions(autogradeStoreChunk.actions);
  const close = useCallback(() => void setGracefullyClosingScreen(true), [setGracefullyClosingScreen]);

  useTimeout(Orientation.unlockAllOrientations, unlockDelay, isClosing);
  // What a link has opened above meanwhile stays; this screen goes once the user is back on it.
  useTimeout(goBack, leaveDelay, useIsFocused() && isClosing);
  useBackPress(close);
  return { isClosing, close };
}
