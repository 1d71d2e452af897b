/*
 * Draws the buttons above the score and the panels that they open. A single `panel` value says
 * which panel is open, so opening one replaces another. The close button calls the parent and the
 * crop button writes to the store, while speed, note size and part are set inside their panels.
 * The header's layer covers the whole area but takes no touches itself, so the score can be used
 * between the buttons. During a recording nothing is rendered.
 */
import { type ReactNode, useRef, useState } from 'react';
import { Pressable, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';
import { useDidUpdate } from '@/core';
import { translate } from '@/locale';
import { AutogradeState, autogradeStoreChunk, getActivePart, getParts } from '@/modules/autograde/autogradeStoreChunk';
import { reportPracticeEvent } from '@/modules/autograde/takeThunks';
import { useBackPress } from '@/modules/navigation/navigationHooks';
import { AnalyticsEvents } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AppIcon, AppText, brandColors, CircleButton, CircleIconButton, useAppSafeArea } from '@/ui';
import { AutogradeNoteSizeModal } from './AutogradeNoteSizeModal';
import { AutogradePartSelectionModal } from './AutogradePartSelectionModal';
import { AutogradePlaybackSpeedControls, formatSpeed } from './AutogradePlaybackSpeedControls';

const { actions, props } = autogradeStoreChunk;
/**
 * Spread before a button's own props where these must win, as with the crop button's `theme`. `as
 * const` keeps the type of `theme` as the literal 'highlight' instead of any string.
 */
const buttonProps = { theme: 'highlight', addShadow: false } as const;

/** Returns the open panel and its setter. Panels close when playback starts or stops, or `AutogradeState` changes. */
function usePanel() {
  const [isPlaying, state] = useValues([props.getIsPlaying, props.getState]);
  const [panel, setPanel] = useState<'speed' | 'noteSize' | 'part'>();
  // Also runs when no panel is open. Setting `undefined` again then changes nothing.
  useDidUpdate(() => setPanel(undefined), [isPlaying, state]);
  return [panel, setPanel] as const;
}

export function AutogradeScreenHeader({ onClose }: { onClose: () => void }) {
  const [state, speed, isCropped] = useValues([
    props.getState,
    props.getPlaybackSpeed,
    props.getIsRangeSelectionEnabled,
  ]);
  const { setIsRangeSelectionEnabled } = useActions(actions);
  const [panel, setPanel] = usePanel();
  const closePanel = () => setPanel(undefined);
  // The other panels are modals, which handle the back button themselves.
  useBackPress(closePanel, panel === 'speed');
  // Lets the focus return to the button that opened the speed panel.
  const speedButtonRef = useRef<View>(null);
  // Only for the panel's own close button, which disappears together with the panel and would lose
  // the focus. A tap outside and the back button use `closePanel` and leave the focus alone.
  function closeSpeedPanel() {
    closePanel();
    // Otherwise, the focus would move to the other "Close" button, which leaves the screen.
    speedButtonRef.current?.focus();
  }
  const { left, right } = useAppSafeArea({ left: 20, right: 20 });

  // Closes an open panel first, so that the speed panel doesn't stay over the score while a range
  // is being selected. The event is reported both when cropping is turned on and when it is turned
  // off.
  function toggleCrop() {
    closePanel();
    reportPracticeEvent(AnalyticsEvents.SCORE_PRACTICE_MODE_CROP_CLICK);
    setIsRangeSelectionEnabled(!isCropped);
  }

  // Must stay below the hooks. They keep running during a recording, so `usePanel` still sees the
  // change of state and no panel reappears afterwards.
  if (state === AutogradeState.Recording) return null;
  // The speed panel isn't a modal, so an invisible `Pressable` closes it on a touch outside. It
  // comes before the row and therefore lies beneath the buttons. A press on the speed button
  // reaches the button itself, which closes the panel. If the area were on top, it would block all
  // the buttons.
  return (
    <View style={styles.layer}>
      {panel === 'speed' && (
        <Pressable aria-hidden tabIndex={-1} onPressIn={closePanel} style={StyleSheet.absoluteFill} />
      )}
      <View style={[styles.row, { marginLeft: left, marginRight: right }]}>
        <Group style={styles.start}>
          <CircleIconButton appIcon="closeRoundedIcon" {...buttonProps} onPress={onClose} />
        </Group>
        <Group>
          <CircleIconButton
            appIcon="cropIcon"
            accessibilityLabel={translate('practice.crop')}
            {...buttonProps}
            theme={isCropped ? 'highlightSelected' : 'highlight'}
            selected={isCropped}
            onPress={toggleCrop}
          />
          <CircleButton
            ref={speedButtonRef}
            accessibilityLabel={`${translate('practice.speed')} ${formatSpeed(speed)}`}
            {...buttonProps}
            onPress={() => setPanel(panel === 'speed' ? undefined : 'speed')}
            style={panel === 'speed' && styles.open}
          >
            <AppText font="f15w500vf" rawText={formatSpeed(speed)} />
          </CircleButton>
          <CircleIconButton
            appIcon="iconZoomImage"
            accessibilityLabel={translate('practice.note_size')}
            {...buttonProps}
            onPress={() => setPanel('noteSize')}
          />
        </Group>
        <Group style={styles.end}>
          <PartButton onPress={() => setPanel('part')} />
        </Group>
      </View>
      <AutogradePlaybackSpeedControls visible={panel === 'speed'} onClose={closeSpeedPanel} />
      <AutogradeNoteSizeModal visible={panel === 'noteSize'} onClose={closePanel} />
      <AutogradePartSelectionModal visible={panel === 'part'} onClose={closePanel} />
    </View>
  );
}

/** Group of buttons that shrinks and disappears in full screen. */
function Group({ style, children }: { style?: ViewStyle; children: ReactNode }) {
  const [isFullscreen] = useValues([props.getIsFullscreen]);
  // Follows `isFullscreen` with an animation between 1 and 0, in both directions.
  const scale = useDerivedValue(() => withTiming(isFullscreen ? 0 : 1));
  // The group is taken out of the layout only when the scale reaches 0. At 0.4, for example, it is
  // still displayed, so the shrinking remains visible. On the way back, the first value above 0
  // displays it again.
  const scaleStyle = useAnimatedStyle(() => ({
    transform: [{ scale: scale.get() }],
    display: scale.get() > 0 ? 'flex' : 'none',
  }));
  return (
    <View style={[styles.container, style]}>
      <Animated.View style={[styles.group, scaleStyle]}>{children}</Animated.View>
    </View>
  );
}

/**
 * Shows the active part's name, or nothing if there is no active part. With a single part there is
 * nothing to choose, so the name is greyed out, the arrow is missing and the button is disabled.
 * From two parts on, it opens the selection.
 */
function PartButton({ onPress }: { onPress: () => void }) {
  const [part, parts] = useValues([getActivePart, getParts]);
  const hasSeveralParts = parts.length > 1;
  if (!part) return null;
  return (
    <CircleButton {...buttonProps} disabled={!hasSeveralParts} onPress={onPress} style={styles.part}>
      <AppText
        font="f14w500vf"
        brandColor={hasSeveralParts ? 'contentPrimary' : 'contentInactive'}
        numberOfLines={1}
        rawText={part.partName}
      />
      {hasSeveralParts && <AppIcon icon="chevronDownIcon" brandTint="contentPrimary" />}
    </CircleButton>
  );
}

/**
 * The outer groups both have `flex: 1`, which keeps the middle group centred as long as there is
 * enough room.
 */
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  row: { flexDirection: 'row', flexWrap: 'wrap', marginTop: 12, pointerEvents: 'box-none' },
  container: { pointerEvents: 'box-none' },
  group: { flexDirection: 'row', maxWidth: '100%' },
  // In a narrow window, the side with the close button shrinks, so that the part's name has more space.
  start: { flex: 1, minWidth: 52, alignItems: 'flex-start' },
  end: { flex: 1, minWidth: '35%', alignItems: 'flex-end' },
  open: { borderWidth: 1, borderColor: brandColors.contentPrimary },
  part: { flexShrink: 1, flexDirection: 'row', gap: 6, width: 'auto', paddingHorizontal: 16 },
});
