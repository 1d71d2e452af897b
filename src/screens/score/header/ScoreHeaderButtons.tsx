import { memo } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';
import { platform } from '@/core';
import { translate } from '@/locale';
import { CircleIconButton, useAppSafeArea } from '@/ui';
import { useScoreExperiment } from '../useScoreExperiment';
import { MixerSettingsHeaderButton } from './MixerSettingsHeaderButton';

interface Props {
  onClose: () => void;
  /** If false, only the back button is shown. */
  isLoaded: boolean;
}

const fadeDuration = 250;
const size = platform.isTablet ? 'large' : 'medium';

/** The buttons above the score. In full screen they fade out, and taps in their place turn pages. */
export const ScoreHeaderButtons = memo(function ScoreHeaderButtons({ onClose, isLoaded }: Props) {
  const { visible } = useScoreExperiment().headerType;
  const { top } = useAppSafeArea({ top: 20 });
  const opacity = useDerivedValue(() => withTiming(visible ? 1 : 0, { duration: fadeDuration }));
  const fadeStyle = useAnimatedStyle(() => ({ opacity: opacity.get(), display: opacity.get() > 0 ? 'flex' : 'none' }));

  return (
    // Set this as a prop: an animated view ignores "box-none" as a style, and would block the taps that turn pages.
    <Animated.View pointerEvents="box-none" style={[styles.row, { marginTop: top + 20 }, fadeStyle]}>
      <CircleIconButton
        appIcon="chevronLeft"
        accessibilityLabel={translate('actions.back')}
        testID="Score back"
        theme="blackWithOpacity"
        addShadow={false}
        size={size}
        onPress={onClose}
      />
      {isLoaded && <MixerSettingsHeaderButton size={size} />}
    </Animated.View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between' },
});
