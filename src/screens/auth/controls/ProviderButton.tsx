/*
 * Draws a full-width button with an icon and a centred title, in a regular or a rebranded style.
 * The caller controls loading and disabling; the component holds no state. While loading, a
 * spinner takes the place of the title and the button ignores presses.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { platform } from '@/core';
import { brandColors, brandFonts, colors, CommonTouchable, Icon, images, type ImageName } from '@/ui';

interface Props {
  title: string;
  icon: ImageName;
  onPress: () => void;
  isLoading?: boolean;
  disabled?: boolean;
  testID?: string;
  isRebrandingStyle?: boolean;
}

/** Button for a sign-in method, such as Google or email. */
export function ProviderButton({
  title,
  icon,
  onPress,
  isLoading,
  disabled,
  testID,
  isRebrandingStyle = false,
}: Props) {
  // Loading implies disabled, so a caller needn't set both to prevent a second press.
  const isDisabled = disabled || isLoading;
  const spinner = isLoading && <ActivityIndicator size="small" color="#bbb" />;
  // The icon is positioned absolutely, so its parent decides where it lands. In the regular style
  // it is a child of the button and stays visible beside the spinner. In the rebranded style it is
  // a child of the label, so it follows the title and disappears with it during loading.
  const iconView = (
    <Icon source={images[icon]} style={[styles.icon, isRebrandingStyle ? styles.iconAtTitle : styles.iconAtEdge]} />
  );
  return (
    <CommonTouchable
      accessibilityRole="button"
      aria-label={title}
      aria-busy={isLoading}
      disabled={isDisabled}
      testID={testID}
      onPress={isDisabled ? undefined : onPress}
      style={[styles.button, isRebrandingStyle && styles.rebranded]}
    >
      {!isRebrandingStyle && iconView}
      {spinner || (
        <View style={styles.label}>
          {isRebrandingStyle && iconView}
          <Text style={[styles.title, isRebrandingStyle && styles.brandTitle]}>{title}</Text>
        </View>
      )}
    </CommonTouchable>
  );
}

/**
 * At the edge the icon covers 12 to 36, which leaves 8 before the title's area at 44. At the
 * title, a start of -30 with a width of 24 leaves a gap of 6.
 */
const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    width: '100%',
    minHeight: 48,
    // Leaves space for the icon beside a long title.
    paddingHorizontal: 44,
    marginVertical: 8,
    borderRadius: 4,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.contentTertiary,
  },
  rebranded: { borderRadius: 30, borderWidth: 0, backgroundColor: brandColors.backgroundInactive },
  icon: { position: 'absolute', width: 24, height: 24 },
  iconAtEdge: { start: 12 },
  iconAtTitle: { start: -30, top: -2 },
  label: { flexShrink: 1 },
  brandTitle: { fontFamily: brandFonts.medium },
  title: {
    color: colors.text900,
    fontSize: 16,
    lineHeight: 20,
    textAlign: 'center',
    fontWeight: platform.select({ android: 'normal', ios: '300' }),
  },
});
