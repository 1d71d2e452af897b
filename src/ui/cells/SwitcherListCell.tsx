/*
 * Renders a list row with a labeled switch at its end. The switch is controlled: it shows
 * `switchValue` and reports a press through `onSwitchChange`, so the caller has to store the new
 * value and pass it back, or the switch returns to its old position.
 */
import { memo } from 'react';
import { StyleSheet, Switch } from 'react-native';
import { colors } from '../tokens/colors';
import { BaseListCell } from './BaseListCell';

interface Props {
  title: string;
  subtitle?: string;
  switchValue?: boolean;
  onSwitchChange?: (value: boolean) => void;
}

export const SwitcherListCell = memo(function SwitcherListCell({
  title,
  subtitle,
  switchValue,
  onSwitchChange,
}: Props) {
  return (
    <BaseListCell
      title={title}
      subtitle={subtitle}
      rightComponent={
        <Switch
          aria-label={title}
          value={switchValue}
          onValueChange={onSwitchChange}
          thumbColor={colors.white}
          trackColor={{ false: colors.grayDisabled, true: colors.blue600 }}
          style={styles.switch}
        />
      }
    />
  );
});

const styles = StyleSheet.create({ switch: { height: 24, marginStart: 8 } });
