/*
 * Offers a switch for auto-scroll and then leads to one of two follow-ups. Using the switch stores
 * the new value, closes the popover and starts the score after a delay. Dismissing the popover
 * leaves the setting alone and, after the same delay, opens the popover about the settings. The
 * parent owns the visibility and supplies the follow-up actions, while the scroll mode and the
 * playing state come from the score store.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDebouncedCallback } from '@/core';
import { translate } from '@/locale';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { colors, CommonTouchable, Icon, images, PopoverPlacement, SwitchElement } from '@/ui';
import { type Anchor, AutoScrollPopover } from './AutoScrollPopover';

interface Props extends Anchor {
  isVisible: boolean;
  landscape: boolean;
  onClose: () => void;
  /** Opens the popover that says where to find auto-scroll later. */
  openSettingsModal: () => void;
  onPlay: () => void;
}

/** Delay in ms between closing the offer and playing the score or opening the popover. */
const followUpDelay = 1000;

/** Offers to turn on auto-scroll before the score plays. `handlePlayPress` shows this only once per user. */
export function AutoScrollModal({ isVisible, landscape, onClose, openSettingsModal, onPlay, ...anchor }: Props) {
  const [isVerticalScroll, isPlaying] = useValues([
    scoreStoreChunk.props.getIsVerticalScroll,
    scoreStoreChunk.props.getIsPlaying,
  ]);
  const { setIsVerticalScroll } = useActions(scoreStoreChunk.actions);
  // Reports each time the popover becomes visible, not when it's mounted hidden.
  useEffect(() => {
    if (isVisible) reportEvent(AnalyticsEvents.SCORE_AUTO_SCROLL_PLAY_POPUP_SHOW);
  }, [isVisible]);

  // The start is delayed, so the user can press Play first. If the switch is used at 0 ms and Play
  // is pressed at 400 ms, the effect below cancels the call that was due at 1000 ms.
  const delayedPlay = useDebouncedCallback(onPlay, followUpDelay);
  const delayedOpenSettings = useDebouncedCallback(openSettingsModal, followUpDelay);
  // If the user has already pressed Play, `onPlay` would pause the score.
  useEffect(() => {
    if (isPlaying) delayedPlay.cancel();
  }, [isPlaying, delayedPlay]);

  // Switching off also closes the popover and starts the score, so both directions share this
  // path.
  function setAutoScroll(isOn: boolean) {
    reportEvent(AnalyticsEvents.SCORE_AUTO_SCROLL_PLAY_POPUP_TURN, { value: isOn ? 'on' : 'off' });
    setIsVerticalScroll(isOn);
    onClose();
    delayedPlay.call();
  }

  // Runs for the close button and for the popover's own close request, but not for the switch,
  // which calls `onClose` directly. That keeps the settings popover from opening while the score
  // is about to play.
  function close() {
    onClose();
    if (!marketingStorage.get('autoScrollModalSettingsShown')) delayedOpenSettings.call();
  }

  return (
    <AutoScrollPopover
      {...anchor}
      isVisible={isVisible}
      placement={landscape ? PopoverPlacement.BOTTOM : PopoverPlacement.TOP}
      onRequestClose={close}
    >
      <View style={styles.card}>
        <CommonTouchable
          accessibilityLabel={translate('actions.close')}
          hitSlop={8}
          onPress={close}
          style={styles.close}
        >
          <Icon source={images.closeIconGray} style={styles.closeIcon} />
        </CommonTouchable>
        <Text style={styles.text}>
          You can now turn on the "Auto-scroll" function so that notes are always visible when you play
        </Text>
        <View style={styles.row}>
          <Text style={styles.text}>Auto-scroll</Text>
          <SwitchElement aria-label="Auto-scroll" value={isVerticalScroll} onValueChange={setAutoScroll} />
        </View>
      </View>
    </AutoScrollPopover>
  );
}

const styles = StyleSheet.create({
  card: { width: 310, maxWidth: '100%', paddingTop: 35, paddingHorizontal: 20, paddingBottom: 20 },
  close: { position: 'absolute', top: 10, right: 10 },
  closeIcon: { width: 20, height: 20 },
  text: { color: colors.gray600, fontSize: 16 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    height: 53,
    marginTop: 20,
    paddingHorizontal: 15,
    borderWidth: 1,
    borderColor: colors.gray,
    borderRadius: 9,
  },
});
