/*
 * Tells the user that auto-scroll can be found in the settings, and records how the message was
 * dismissed. The three ways to close it end in the same function, which reports the trigger and
 * then lets the parent hide the popover. Just one of them also stores the flag that
 * `AutoScrollModal` reads before it opens this popover again.
 */
import { useEffect } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { colors, FormButton, PopoverPlacement } from '@/ui';
import { type Anchor, AutoScrollPopover } from './AutoScrollPopover';

interface Props extends Anchor {
  isVisible: boolean;
  onClose: () => void;
}

/** Says where to find auto-scroll later. Isn't shown again once the user has tapped "I got it". */
export function AutoScrollModalSettings({ isVisible, onClose, ...anchor }: Props) {
  useEffect(() => {
    if (isVisible) reportEvent(AnalyticsEvents.SCORE_AUTO_SCROLL_INFO_POPUP_SHOW);
  }, [isVisible]);

  // 'screen' is the popover's own close request, 'popup' is a tap on the card, and 'gotit' is the
  // button. The value is sent to analytics as it is, so renaming one changes the reported data.
  function close(trigger: 'screen' | 'popup' | 'gotit') {
    // A tap elsewhere doesn't count as having read the message, so the flag stays unset and the
    // popover can come back.
    if (trigger === 'gotit') marketingStorage.set('autoScrollModalSettingsShown', true);
    reportEvent(AnalyticsEvents.SCORE_AUTO_SCROLL_INFO_POPUP_CLOSE, { value: trigger });
    onClose();
  }

  return (
    <AutoScrollPopover
      {...anchor}
      isVisible={isVisible}
      placement={PopoverPlacement.BOTTOM}
      onRequestClose={() => close('screen')}
    >
      <Pressable focusable={false} onPress={() => close('popup')} style={styles.card}>
        <Text style={styles.text}>
          {'Page view is enabled by default now.\nYou can always turn the "Auto-scroll" function on in the settings'}
        </Text>
        <FormButton
          label="I got it"
          onPress={() => close('gotit')}
          style={styles.button}
          labelStyle={styles.buttonText}
        />
      </Pressable>
    </AutoScrollPopover>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    width: 310,
    maxWidth: '100%',
    paddingTop: 30,
    paddingHorizontal: 20,
    paddingBottom: 20,
  },
  text: { color: colors.gray600, fontSize: 16 },
  button: { width: 120, height: 35, marginTop: 15, borderRadius: 4 },
  buttonText: { fontSize: 17, fontWeight: '600' },
});
