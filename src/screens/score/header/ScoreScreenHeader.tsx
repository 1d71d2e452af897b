import { memo, useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { ScreenReaderFullScreenExit } from '@platform';
import { type OrientationType, platform, useWindowDimensions, wait } from '@/core';
import { translate } from '@/locale';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { rzn } from '@/modules/score/rzn';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { toggleScorePlay } from '@/modules/score/scoreThunks';
import { sendMessage } from '@/reporting';
import { store, useActions, useValues } from '@/store';
import { Orientation } from '@/system';
import { AutoScrollModal } from '../autoScroll/AutoScrollModal';
import { AutoScrollModalSettings } from '../autoScroll/AutoScrollModalSettings';
import { playerBarHeight } from '../controls/useCoveredHeight';
import { useScoreExperiment } from '../useScoreExperiment';
import { ScoreHeaderButtons } from './ScoreHeaderButtons';
import { useExitFullScreen } from './useExitFullScreen';

/** Maximum time in ms to wait for the engine before leaving the score, in case it doesn't respond. */
const stopTimeout = 500;

const stopEngine = () =>
  Promise.race([rzn.sdk.stop().catch((error: unknown) => sendMessage('stop', error)), wait(stopTimeout)]);

function hidePopovers() {
  store.dispatch(scoreStoreChunk.actions.setIsAutoScrollOfferVisible(false));
  store.dispatch(marketingStoreChunk.actions.setIsAutoScrollSettingsModalVisible(false));
}

/** Hides the popovers when a phone rotates, because they no longer fit. Ignores changes from and to "UNKNOWN". */
function useHidePopoversOnRotation() {
  useEffect(() => {
    if (platform.isTablet) return undefined;
    let previousOrientation: OrientationType | undefined;
    const handleOrientationChange = (orientation: OrientationType) => {
      if (orientation !== 'UNKNOWN' && previousOrientation !== 'UNKNOWN') hidePopovers();
      previousOrientation = orientation;
    };
    Orientation.addDeviceOrientationListener(handleOrientationChange);
    return () => Orientation.removeDeviceOrientationListener(handleOrientationChange);
  }, []);
}

/** Returns where the auto-scroll offer points: to the play button in portrait, to the top left corner in landscape. */
function useOfferAnchor(isLandscape: boolean) {
  const { width, height } = useWindowDimensions();
  const { isSheetVisible, sheetDefaultHeight } = useScoreExperiment();
  if (isLandscape) return {};
  return { positionX: width / 2, positionY: height - playerBarHeight - (isSheetVisible ? sheetDefaultHeight : 0) };
}

/** Floats above the score with the back button, the score's tools and the popovers about auto-scroll. */
export const ScoreScreenHeader = memo(function ScoreScreenHeader() {
  const navigation = useAppNavigation();
  const isLandscape = useScoreExperiment().isLandscape;
  const offerAnchor = useOfferAnchor(isLandscape);
  const [isLoaded, isOfferVisible, isInfoVisible] = useValues([
    scoreStoreChunk.props.getIsSuccessLoading,
    scoreStoreChunk.props.getIsAutoScrollOfferVisible,
    marketingStoreChunk.props.getIsAutoScrollSettingsModalVisible,
  ]);
  const actions = useActions({
    ...scoreStoreChunk.actions,
    ...marketingStoreChunk.actions,
    togglePlay: toggleScorePlay,
  });
  const { setIsAutoScrollOfferVisible: setIsOfferVisible, setIsAutoScrollSettingsModalVisible: setIsInfoVisible } =
    actions;
  useHidePopoversOnRotation();
  const exitFullScreen = useExitFullScreen();

  const isLeaving = useRef(false);
  async function leaveScreen() {
    // A second tap would also close the screen below.
    if (isLeaving.current) return;
    isLeaving.current = true;
    await stopEngine();
    isLeaving.current = false;
    actions.setIsFullScreen(false);
    navigation.goBack();
  }

  return (
    <View style={styles.header}>
      {exitFullScreen && (
        <ScreenReaderFullScreenExit
          label={translate('courses.player.leave_full_screen')}
          onPress={() => void exitFullScreen()}
        />
      )}
      <AutoScrollModal
        {...offerAnchor}
        isVisible={isOfferVisible}
        landscape={isLandscape}
        onClose={() => void setIsOfferVisible(false)}
        openSettingsModal={() => void setIsInfoVisible(true)}
        onPlay={actions.togglePlay}
      />
      <AutoScrollModalSettings isVisible={isInfoVisible} onClose={() => void setIsInfoVisible(false)} />
      <ScoreHeaderButtons isLoaded={isLoaded} onClose={() => void leaveScreen()} />
    </View>
  );
});

const styles = StyleSheet.create({
  header: {
    position: 'absolute',
    // Drawn above the controls, although it comes before them for screen readers.
    zIndex: 1,
    top: 0,
    left: 0,
    right: 0,
    paddingHorizontal: 16,
    pointerEvents: 'box-none',
  },
});
