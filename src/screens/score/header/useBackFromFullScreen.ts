import { useCallback } from 'react';
import { BackHandler } from 'react-native';
import { useIsLandscape } from '@/core';
import { useFocusEffect } from '@/modules/navigation/navigationHooks';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { useActions } from '@/store';
import { useScoreExperiment } from '../useScoreExperiment';

/** The back key leaves the full screen before it leaves the score: without fingers there is no other way out. */
export function useBackFromFullScreen() {
  const isLandscape = useIsLandscape();
  const isFullScreen = !useScoreExperiment().headerType.visible;
  const { toggleInCenterPressed } = useActions(scoreStoreChunk.actions);
  useFocusEffect(
    useCallback(() => {
      if (!isFullScreen) return undefined;
      const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
        toggleInCenterPressed({ isLandscape });
        return true;
      });
      return () => subscription.remove();
    }, [isFullScreen, isLandscape, toggleInCenterPressed]),
  );
}
