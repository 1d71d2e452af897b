/*
 * Wraps a step's content in a fading, scrollable sheet. The fade props go straight to
 * FadeAnimationComponent, and the platform decides the position and shape of the sheet.
 */
import type { PropsWithChildren } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { platform } from '@/core';
import { colors, FadeAnimationComponent, layout } from '@/ui';
import { scaleSize } from '../parts/tourStyles';

interface Props {
  /**
   * Passed on to the fade, like exitDuration; a step that omits it leaves the choice to
   * FadeAnimationComponent.
   */
  delay?: number;
  exitDuration: number;
}

/** White sheet for a step with a background picture, at the bottom of a phone or in the center of a tablet. */
export const StepSheet = ({ children, ...fadeProps }: PropsWithChildren<Props>) => (
  <FadeAnimationComponent {...fadeProps}>
    <ScrollView contentContainerStyle={styles.content}>
      <View style={[styles.sheet, platform.isTablet && styles.card]}>{children}</View>
    </ScrollView>
  </FadeAnimationComponent>
);

const radius = 28;
/**
 * Added twice to the card's maxWidth, because the width includes the padding. The content can thus
 * still be as wide as maxWidthTabletContainer.
 */
const cardPadding = 40;

/**
 * flexGrow makes the content at least as tall as the scroll view, which gives justifyContent room
 * to place a short sheet. A taller one scrolls.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1, justifyContent: platform.isTablet ? 'center' : 'flex-end' },
  sheet: {
    paddingTop: scaleSize(32),
    borderTopLeftRadius: radius,
    borderTopRightRadius: radius,
    backgroundColor: colors.white,
    boxShadow: '0 0 48px rgba(24, 0, 54, 0.3)',
  },
  card: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: layout.maxWidthTabletContainer + 2 * cardPadding,
    marginVertical: layout.marginLg,
    paddingHorizontal: cardPadding,
    paddingBottom: layout.marginXm,
    borderRadius: radius,
  },
});
