/*
 * Draws the mixer row of one part: its name, a volume slider, a visibility button and a solo
 * button. The row keeps no state of its own. useMixerPartItemProps turns the part into the values
 * to show and the handlers to call, with separate handlers for a press and a long press.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import type { ScorePart } from '@/modules/score/scoreStoreChunk';
import { AppIcon, AppText, icons, SecondaryButton, Slider } from '@/ui';
import { useMixerPartItemProps } from './useMixerPartItemProps';

/**
 * With memo, a new render of the list skips this row if its part is still the same object. State
 * that the hook subscribes to can still update it.
 */
export const MixerSettingPartItem = memo(function MixerSettingPartItem({ item }: { item: ScorePart }) {
  const { volume, isVisible, isSolo, ...actions } = useMixerPartItemProps(item);
  // The buttons have the same labels in every row, so the group's name tells a screen reader which
  // part they belong to. The eye button is labelled with what a press will do, "hide" for a
  // visible part, while the icon shows the present state.
  return (
    <View role="group" aria-label={item.partName} style={styles.row}>
      <AppText rawText={item.partName} oldColor="text900" style={styles.name} />
      <View style={styles.controls}>
        <AppIcon icon="lowVolumeIcon" style={styles.icon} />
        <View style={styles.slider}>
          <Slider
            aria-label={translate('score.volume_title')}
            aria-valuetext={`${Math.round(volume * 100)}%`}
            value={volume}
            minimumValue={0}
            maximumValue={1}
            onSlidingComplete={actions.onChangeVolume}
          />
        </View>
        <AppIcon icon="highVolumeIcon" style={styles.icon} />
        <SecondaryButton
          icon={isVisible ? icons().eyeIcon : icons().eyeOffIcon}
          accessibilityLabel={translate(isVisible ? 'screen_mixer.hide_part' : 'screen_mixer.show_part')}
          inactive={!isVisible}
          onPress={actions.onChangeVisibility}
          onLongPress={actions.onVisibleLongPress}
          style={styles.button}
        />
        <SecondaryButton
          text="Solo"
          aria-pressed={isSolo}
          inactive={!isSolo}
          onPress={actions.onChangePlayability}
          onLongPress={actions.onPlayableLongPress}
          style={styles.button}
        />
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  row: { paddingHorizontal: 20, marginBottom: 8 },
  name: { fontSize: 16, marginBottom: 4 },
  controls: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  icon: { width: 24, height: 24, margin: 10 },
  slider: { flex: 1, minWidth: 60, paddingHorizontal: 8 },
  button: { paddingLeft: 12, paddingRight: 12 },
});
