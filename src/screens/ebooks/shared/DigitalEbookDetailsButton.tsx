/*
 * Button for songbook actions, with text, an icon or both. The type selects a pair of colour
 * names, the disabled state overrides them, and the result colours the background, text, icon and
 * spinner alike.
 */
import { ActivityIndicator, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { TranslationKey } from '@/locale';
import { AppText, AssetIcon, type AssetIconName, type BrandColorName, brandColors, CommonTouchable } from '@/ui';

const colorSchemes = {
  primary: { background: 'additionalDefault', content: 'contentOnColor' },
  secondary: { background: 'backgroundInactive', content: 'contentPrimary' },
  ternary: { background: undefined, content: 'contentPrimary' },
} satisfies Record<string, { background?: BrandColorName; content: BrandColorName }>;

interface Props {
  onPress: () => void;
  type?: keyof typeof colorSchemes;
  title?: TranslationKey;
  rawText?: string;
  icon?: AssetIconName;
  /**
   * With `fill` the icon is tinted and stroked in the content colour; with `stroke` it gets the
   * stroke alone, so its inside isn't tinted.
   */
  iconTinType?: 'fill' | 'stroke';
  /** Name for screen readers, if the button only has an icon. */
  label?: string;
  /** Whether a toggle button is on. Leave it out for other buttons. */
  isOn?: boolean;
  /**
   * Swaps the icon for a spinner and ignores presses, but keeps the normal colours, unlike
   * `disabled`.
   */
  isLoading?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

export function DigitalEbookDetailsButton(props: Props) {
  const { onPress, type = 'primary', title, rawText, icon, iconTinType = 'fill', isLoading, disabled } = props;
  const scheme = colorSchemes[type];
  // A type without a background stays without one when disabled, because `&&` stops at undefined.
  // Its disabled state shows in the content colour alone.
  const backgroundColor = scheme.background && brandColors[disabled ? 'backgroundDisabled' : scheme.background];
  // The name is kept apart from the colour value, since `AppText` takes a name while the icon and
  // the spinner take a value.
  const contentColorName = disabled ? 'contentInactive' : scheme.content;
  const color = brandColors[contentColorName];

  return (
    <CommonTouchable
      role="button"
      focusable
      aria-label={props.label}
      aria-pressed={props.isOn}
      aria-busy={isLoading}
      disabled={disabled}
      onPress={isLoading ? undefined : () => onPress()}
      style={[styles.button, !title && !rawText && styles.round, { backgroundColor }, props.style]}
    >
      {isLoading && <ActivityIndicator color={color} style={styles.spinner} />}
      {!isLoading && icon && <AssetIcon type={icon} tint={iconTinType === 'fill' ? color : undefined} stroke={color} />}
      {title && <AppText font="f15w450" brandColor={contentColorName} localized={title} textAlign="center" />}
      {!!rawText && <AppText font="f15w450" brandColor={contentColorName} rawText={rawText} textAlign="center" />}
    </CommonTouchable>
  );
}

/**
 * Without text the side padding is dropped. The button can then be 44 wide and 44 high, and the
 * radius of 22 makes it a circle.
 */
const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    height: 44,
    minWidth: 44,
    paddingHorizontal: 16,
    borderRadius: 22,
  },
  round: { paddingHorizontal: 0 },
  spinner: { width: 24, height: 24 },
});
