/*
 * Draws one consent as a row with a label and a tick box, plus an optional link and separator. It
 * holds no state: a press reports `type` to the caller, which changes `checked`.
 */
import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppText, colors, CommonTouchable, images } from '@/ui';

interface Props {
  label: string;
  /** Id of the consent, which is passed to `onToggle`. */
  type: number;
  /**
   * The box changes only when the caller passes a new value, so a caller that ignores `onToggle`
   * leaves it as it is.
   */
  checked: boolean;
  onToggle: (type: number) => void;
  /** Text of a link below the label. */
  externalLabel?: string;
  /**
   * Has an effect only together with `externalLabel`, since the link isn't rendered without a
   * text.
   */
  onExternalPress?: () => void;
  drawSeparator?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Checkbox for a legal consent. */
export function CheckBlock({
  label,
  type,
  checked,
  onToggle,
  externalLabel,
  onExternalPress,
  drawSeparator,
  style,
}: Props) {
  // The link is a sibling of the checkbox, not its child, so opening the details doesn't toggle
  // the consent. The `!!` turns an empty label into `false`, because React Native can't render a
  // bare string inside a `View`.
  return (
    <View style={[styles.block, style]}>
      <CommonTouchable
        role="checkbox"
        aria-checked={checked}
        aria-label={label}
        onPress={() => onToggle(type)}
        style={styles.line}
      >
        <AppText oldColor="text900" rawText={label} style={styles.label} />
        <Image
          source={checked ? images.check_box_checked : images.check_box_unchecked}
          style={[styles.box, checked && styles.ticked]}
        />
      </CommonTouchable>
      {!!externalLabel && (
        <CommonTouchable role="link" onPress={onExternalPress} style={styles.link}>
          <AppText oldColor="link" rawText={externalLabel} style={styles.linkText} />
        </CommonTouchable>
      )}
      {drawSeparator && <View style={styles.separator} />}
    </View>
  );
}

/**
 * The separator's margin of -20 cancels the block's padding of 20, so the line spans the full
 * width.
 */
const styles = StyleSheet.create({
  block: { paddingHorizontal: 20, backgroundColor: colors.white },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 14 },
  label: { flex: 1, fontSize: 16 },
  box: { width: 20, height: 20 },
  ticked: { tintColor: colors.blue600 },
  link: { alignSelf: 'flex-start', paddingBottom: 14 },
  linkText: { fontSize: 14 },
  separator: { height: 1, marginHorizontal: -20, backgroundColor: colors.separator },
});
