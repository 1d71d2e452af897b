/*
 * Fills the right side of a `BaseListCell` with a small text button or, while loading, a spinner.
 * The row itself can't be pressed, only the button.
 */
import { memo, type ComponentProps } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { TertiaryButton } from '../buttons/TertiaryButton';
import { colors } from '../tokens/colors';
import { BaseListCell } from './BaseListCell';

interface Props {
  title: string;
  subtitle?: string;
  /** Label of the button. Without it, the row has no button. */
  buttonText?: string;
  onButtonPress?: () => void;
  loading?: boolean;
  buttonVariant?: ComponentProps<typeof TertiaryButton>['variant'];
}

export const ButtonListCell = memo(function ButtonListCell(props: Props) {
  const { title, subtitle, buttonText, onButtonPress, loading = false, buttonVariant = 'default' } = props;
  // An empty or missing `buttonText` makes this `false`, which React renders as nothing.
  const button = !!buttonText && (
    <TertiaryButton
      text={buttonText}
      size="small"
      variant={buttonVariant}
      onPress={onButtonPress}
      style={styles.button}
    />
  );
  // Loading takes priority, so the spinner appears even without a `buttonText`, and the button
  // can't be pressed again meanwhile.
  return (
    <BaseListCell
      title={title}
      subtitle={subtitle}
      rightComponent={loading ? <ActivityIndicator size="small" color={colors.blue600} /> : button}
    />
  );
});

const styles = StyleSheet.create({ button: { marginStart: 8, paddingLeft: 0, paddingRight: 0 } });
