/*
 * Shows the playback speed next to a slider that changes it, and a button that closes the panel.
 * The speed lives in the store: moving the slider writes it there, and the label and the slider
 * both show what is read back. The parent decides whether the panel is visible.
 */
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { useActions, useValues } from '@/store';
import { AppIcon, AppText, brandColors, CommonTouchable, Slider } from '@/ui';
import type { PanelProps } from './BottomCardModal';

/** Number of decimals of the speed, in its label and in the steps of the slider. */
const decimals = 1;
/**
 * Keeps the decimal for whole numbers, so 1 becomes "1.0x" and the label's length stays the same
 * over the slider's range.
 */
export const formatSpeed = (speed: number) => `${speed.toFixed(decimals)}x`;

export function AutogradePlaybackSpeedControls({ visible, onClose }: PanelProps) {
  const [speed] = useValues([autogradeStoreChunk.props.getPlaybackSpeed]);
  // The slider's value is rounded before it is stored, because steps of 0.1 aren't exact in
  // floating point. A value such as 0.7000000000000001 becomes "0.7" and then the number 0.7.
  const { setPlaybackSpeed } = useActions(autogradeStoreChunk.actions);
  // Must stay below the hooks, which React requires to run in the same order on each render.
  if (!visible) return null;
  return (
    <View style={styles.panel}>
      <AppText
        brandColor="contentOnColor"
        font="f15w500vf"
        textAlign="center"
        rawText={formatSpeed(speed)}
        style={styles.side}
      />
      <View style={styles.slider}>
        <Slider
          aria-label={translate('practice.speed')}
          aria-valuetext={formatSpeed(speed)}
          value={speed}
          minimumValue={0.2}
          maximumValue={2}
          step={10 ** -decimals}
          bubbleBackgroundColor={brandColors.contentOnColor}
          minimumTrackTintColor={brandColors.contentOnColor}
          maximumTrackTintColor={brandColors.backgroundDisabledTransparent}
          onValueChange={(value) => void setPlaybackSpeed(Number(value.toFixed(decimals)))}
        />
      </View>
      <CommonTouchable accessibilityLabel={translate('actions.close')} onPress={onClose} style={styles.side}>
        <AppIcon icon="closeRoundedIcon" brandTint="contentOnColor" style={styles.icon} />
      </CommonTouchable>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    maxWidth: '95%',
    marginTop: 8,
    paddingVertical: 12,
    borderRadius: 2,
    backgroundColor: brandColors.contentPrimary,
  },
  side: { width: 55, alignItems: 'center' },
  // The padding makes room for the slider's thumb, which sticks out at both ends.
  slider: { flexShrink: 1, width: 260, paddingHorizontal: 14 },
  icon: { width: 24, height: 24 },
});
