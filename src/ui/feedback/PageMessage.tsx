/*
 * Stacks an icon on a disc, a title, a text and an optional button in the middle of a page. The
 * title and the text share one alert, so they are announced together, while the icon and the
 * button stay outside it.
 */
import { StyleSheet, View } from 'react-native';
import { PrimaryButton } from '../buttons/PrimaryButton';
import { AssetIcon, type AssetIconName } from '../registries/AssetIcon';
import { AppText } from '../texts/AppText';
import { brandColors } from '../tokens/brandColors';
import { IconDisc } from './IconDisc';

interface Props {
  /**
   * Drawn 32 wide and high on a disc of 72, which leaves 20 on each side.
   */
  icon: AssetIconName;
  title: string;
  text: string;
  /** Optional button below the text. */
  action?: { text: string; onPress: () => void };
}

/** Message for a page that has no other content. */
export function PageMessage({ icon, title, text, action }: Props) {
  return (
    <View style={styles.page}>
      <IconDisc size={72} color={brandColors.additionalDefaultSubdued}>
        <AssetIcon type={icon} width={32} height={32} tint={brandColors.accentBrand} />
      </IconDisc>
      {/* Not a status: many screen readers don't announce one that appears together with its text. */}
      <View role="alert" style={styles.texts}>
        <AppText font="f20w500vf" textAlign="center" rawText={title} accessibilityRole="header" />
        <AppText font="f15w400vf" brandColor="contentSecondary" textAlign="center" rawText={text} style={styles.text} />
      </View>
      {action && <PrimaryButton text={action.text} onPress={action.onPress} style={styles.button} />}
    </View>
  );
}

/**
 * The page grows with `flex: 1`, so its parent needs a height, or there is no room to center in.
 * Only the text is limited to a width of 300, not the title.
 */
const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 32,
    backgroundColor: brandColors.backgroundDefault,
  },
  texts: { alignItems: 'center', gap: 8, marginTop: 20 },
  text: { maxWidth: 300, lineHeight: 22 },
  button: { marginTop: 24, paddingHorizontal: 24 },
});
