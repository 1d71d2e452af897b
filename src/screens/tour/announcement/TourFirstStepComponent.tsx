/*
 * Renders the opening text of the announcement, fading in on a colored background. It keeps no
 * state and takes no props, so moving on is left to the parent screen.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { colors, FadeAnimationComponent, OnboardingTitleComponent, replacerText } from '@/ui';
import { scaleSize } from '../parts/tourStyles';

/**
 * Tags wrap single letters, and `replacerText` processes them before display. Without them the
 * title reads "New feature alert", on three lines.
 */
const title =
  '[kSymphony]N[/kSymphony]ew \nf[kSymphony]e[/kSymphony]at[kSymphony]u[/kSymphony]re \nal[kSymphony]e[/kSymphony]rt';
const subTitle =
  "Meet the new Practice Mode. Analyze and improve your play with instant feedback using AI technology.\n\nLet's set up Practice Mode for you.";

export const TourFirstStepComponent = () => (
  <FadeAnimationComponent style={styles.area}>
    <ScrollView contentContainerStyle={styles.content}>
      <OnboardingTitleComponent
        title={replacerText({ text: title })}
        subTitle={subTitle}
        color={colors.white}
        titleStyle={styles.title}
      />
    </ScrollView>
  </FadeAnimationComponent>
);

/**
 * `flexGrow` lets the content fill the scroll view, so short text is centered vertically while
 * taller text can still scroll.
 */
const styles = StyleSheet.create({
  area: { backgroundColor: colors.tourUpdateBg },
  content: { flexGrow: 1, justifyContent: 'center', paddingVertical: scaleSize(24) },
  title: { fontSize: scaleSize(88), lineHeight: scaleSize(86) },
});
