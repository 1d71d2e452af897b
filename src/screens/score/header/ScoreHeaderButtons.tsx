import { memo, useEffect, useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { platform } from '@/core';
import { strings } from '@/locale';
import { useScoreExperiment } from '@/modules/score/useScoreExperiment';
import { CircleIconButton, useAppSafeArea } from '@/ui';
import { MixerSettingsHeaderButton } from './MixerSettingsHeaderButton';

interface Props {
  onClose: () => void;
  /** Until then there is only the way back. */
  isLoaded: boolean;
}

const fadeTime = 250;
const size = platform.isTablet ? 'large' : 'medium';

/** They fade in the full screen, and take presses all the same. */
export const ScoreHeaderButtons = memo(function ScoreHeaderButtons({ onClose, isLoaded }: Props) {
  const { visible } = useScoreExperiment().headerType;
  const { top } = useAppSafeArea({ top: 20 });
  const [opacity] = useState(() => new Animated.Value(visible ? 1 : 0));
  useEffect(() => {
    Animated.timing(opacity, { toValue: visible ? 1 : 0, duration: fadeTime, useNativeDriver: true }).start();
  }, [opacity, visible]);

  return (
    <Animated.View pointerEvents="box-none" style={[styles.row, { marginTop: top + 20, opacity }]}>
      <CircleIconButton
        appIcon="chevronLeft"
        accessibilityLabel={strings('sets.go_back')}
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

const styles = StyleSheet.create({ row: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between' } });
