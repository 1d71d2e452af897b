/*
 * Lays out the inside of a tooltip: a header with a close button, a body, and a footer for tours
 * with several steps. It keeps no state. The caller passes the current step, and changes it or
 * hides the tooltip when one of the two buttons calls back.
 */
import { memo } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { translate } from '@/locale';
import { CommonTouchable } from '../buttons/CommonTouchable';
import { Icon } from '../buttons/Icon';
import { TertiaryButton } from '../buttons/TertiaryButton';
import { getResponsiveSizeExtended } from '../layout/responsiveSize';
import { images } from '../registries/images';
import { AppText } from '../texts/AppText';
import { colors } from '../tokens/colors';

export interface TooltipContentProps {
  title?: string;
  body?: string;
  /** Text of a badge in the header. The title then moves to the body. */
  badgeText?: string;
  /** Index of the step, from 0. Together with `dataLength`, adds a footer with "1/4" and the button. */
  currentStep?: number;
  /** Number of steps. */
  dataLength?: number;
  /**
   * Shown only in the footer, so it has no effect unless both `currentStep` and `dataLength` are
   * set.
   */
  buttonText?: string;
  onButtonPress?: () => void;
  /**
   * Called by the close button, which is rendered even without this callback.
   */
  onClose?: () => void;
  customContainerStyle?: StyleProp<ViewStyle>;
}

export const TooltipContent = memo(function TooltipContent(props: TooltipContentProps) {
  const { title, body, badgeText, currentStep, dataLength, buttonText, onButtonPress, onClose, customContainerStyle } =
    props;
  // The step is compared with undefined because the first index, 0, is falsy. A plain truth check
  // would hide the footer on the first step. There, `currentStep` 0 and `dataLength` 4 give "1/4".
  // Without a badge, the title's Text is rendered even if the title is missing, and its `flex: 1`
  // still pushes the close button to the end.
  return (
    <View style={[styles.container, customContainerStyle]}>
      <View style={styles.header}>
        {badgeText ? (
          <TooltipBadge text={badgeText} />
        ) : (
          <Text style={[styles.title, styles.titleInHeader]}>{title}</Text>
        )}
        <CommonTouchable
          testID="Close tooltip button"
          aria-label={translate('actions.close')}
          hitSlop={8}
          onPress={onClose}
        >
          <Icon source={images.close} style={styles.close} />
        </CommonTouchable>
      </View>
      <View style={styles.body}>
        {!!badgeText && <Text style={[styles.title, styles.titleInBody]}>{title}</Text>}
        <Text style={styles.bodyText}>{body}</Text>
      </View>
      {currentStep !== undefined && dataLength !== undefined && (
        <View style={styles.footer}>
          <Text style={styles.counter}>{`${currentStep + 1}/${dataLength}`}</Text>
          {!!buttonText && <TertiaryButton text={buttonText} variant="button-on" onPress={onButtonPress} />}
        </View>
      )}
    </View>
  );
});

/**
 * Only as wide as its text. The header's `space-between` keeps the close button at the other end.
 */
const TooltipBadge = ({ text }: { text: string }) => (
  <View style={styles.badge}>
    <AppText rawText={text} textTransform="uppercase" brandColor="contentOnColor" font="f12w500vf" />
  </View>
);

/**
 * Runs when the module loads, so the sizes in the styles below are calculated once and not again
 * for each render.
 */
const scale = getResponsiveSizeExtended;
const styles = StyleSheet.create({
  container: {
    width: scale(242),
    maxWidth: '100%',
    paddingHorizontal: scale(16),
    paddingTop: scale(16),
    paddingBottom: scale(4),
  },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  close: { tintColor: colors.white },
  badge: { paddingHorizontal: 6, paddingVertical: 4, borderRadius: 2, backgroundColor: colors.brandColor },
  title: { color: colors.white, fontSize: scale(16), fontWeight: '500' },
  titleInHeader: { flex: 1 },
  titleInBody: { marginBottom: 4 },
  body: { paddingVertical: scale(16) },
  bodyText: { color: colors.white, fontSize: scale(14) },
  footer: { flexDirection: 'row', alignItems: 'center' },
  counter: { flex: 1, color: colors.gray500, fontSize: scale(14) },
});
