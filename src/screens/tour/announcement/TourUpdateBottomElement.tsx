/*
 * Draws the bar with the main button, and optionally a dismiss link, below either announcement
 * step. It has no state: the parent passes the callbacks, and `isFirstStep` selects the colors,
 * the pressed style and whether the bar fades out.
 */
import { StyleSheet, View } from 'react-native';
import { platform } from '@/core';
import { colors, FadeAnimationComponent, PrimaryButton, useAppSafeArea } from '@/ui';
import { DismissLink } from '../parts/DismissLink';
import { scaleSize, tourStyles } from '../parts/tourStyles';

interface Props {
  text: string;
  onNextPress: () => void;
  /** Whether the background has the announcement's color instead of white. */
  isFirstStep?: boolean;
  /** Called when the user taps "Not now". Without it, there is no such link. */
  onCloseTour?: () => void;
}

export function TourUpdateBottomElement({ text, onNextPress, isFirstStep = false, onCloseTour }: Props) {
  const { bottom } = useAppSafeArea();
  // The sum is evaluated before `||`, so the last 20 is only a fallback for a sum of 0. A phone
  // with an inset of 34 gets 34, one without an inset gets 20, and a tablet with an inset of 20
  // gets 40.
  const paddingBottom = bottom + (platform.isTablet ? 20 : 0) || 20;
  // The two steps use the same colors swapped. The button's label takes the bar's background
  // color, so it contrasts with the accent fill.
  const [backgroundColor, accentColor] = isFirstStep
    ? [colors.tourUpdateBg, colors.white]
    : [colors.white, colors.tourUpdateBg];
  return (
    <FadeAnimationComponent withExiting={isFirstStep} style={[styles.bar, { paddingBottom, backgroundColor }]}>
      <View style={tourStyles.column}>
        <PrimaryButton
          size="large"
          text={text}
          onPress={onNextPress}
          style={[styles.button, { backgroundColor: accentColor }]}
          textStyle={[tourStyles.buttonText, { color: backgroundColor }]}
          pressedStyle={isFirstStep && styles.pressed}
        />
        {onCloseTour && <DismissLink onPress={onCloseTour} style={{ color: accentColor }} />}
      </View>
    </FadeAnimationComponent>
  );
}

/**
 * The flex values keep the bar at the height of its content, so the step above gets the rest.
 */
const styles = StyleSheet.create({
  bar: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto', paddingTop: scaleSize(12) },
  button: { height: scaleSize(44), paddingLeft: 24, borderRadius: scaleSize(20) },
  pressed: { backgroundColor: colors.white100 },
});
