/*
 * Draws one action as a title and a button that names its key. It keeps no state: a press hands
 * the action name to the parent, and the outcome returns through the props.
 */
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import type { PedalSettings } from '@/modules/pedal/pedalActions';
import { AppText, CommonTouchable } from '@/ui';

interface Props {
  keySetting: PedalSettings;
  settingTitle: string;
  /** Whether the next pressed key will be assigned to this action. */
  isSetupMode: boolean;
  pedalKeyValue?: string | null;
  onPressSetupKey: (actionName: PedalSettings) => void;
}

/**
 * A key that isn't listed here is shown by its stored code.
 */
const arrows: Record<string, string> = {
  UIKeyInputLeftArrow: '←',
  UIKeyInputRightArrow: '→',
  UIKeyInputDownArrow: ' ↓',
  UIKeyInputUpArrow: '↑',
};

/**
 * An empty code counts as no key, like null. "UIKeyInputLeftArrow" gives "←", and "22" stays "22".
 */
const describeKey = (code?: string | null) => (code ? (arrows[code] ?? code) : translate('bluetooth_pedal.set'));

export function PedalSettingItem({ keySetting, settingTitle, isSetupMode, pedalKeyValue, onPressSetupKey }: Props) {
  // The prompt wins over an assigned key, so a row with "22" hides it while it waits. The button
  // then has no press handler, and a second press can't start the assignment again.
  const value = isSetupMode ? translate('bluetooth_pedal.press') : describeKey(pedalKeyValue);
  return (
    <View style={styles.row}>
      <AppText rawText={settingTitle} oldColor="text900" style={styles.title} />
      <CommonTouchable
        accessibilityRole="button"
        accessibilityLabel={`${settingTitle}: ${value}`}
        aria-disabled={isSetupMode}
        onPress={isSetupMode ? undefined : () => onPressSetupKey(keySetting)}
        style={styles.button}
      >
        <AppText
          rawText={value}
          oldColor={isSetupMode ? 'text400' : 'blue600'}
          textAlign="right"
          style={styles.value}
        />
      </CommonTouchable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  title: { flex: 1, maxWidth: '70%', fontSize: 16 },
  button: { justifyContent: 'center', minWidth: 48, maxWidth: '60%', minHeight: 48 },
  value: { fontSize: 16 },
});
