/*
 * Shows one page of the introduction to practice mode, with a picture, a text and a button. The
 * page is looked up by `step`, and the component keeps no state of its own. A press on the button
 * hands the current step to `onNext`, and the parent decides what follows. The orientation only
 * affects the layout.
 */
import { Image, ScrollView, StyleSheet, View } from 'react-native';
import { platform, useIsLandscape } from '@/core';
import { translate } from '@/locale';
import { OnboardingSteps } from '@/modules/autograde/onboardingStoreChunk';
import { AppText, colors, design, images, layoutHelpers, OnboardingTitleComponent, ThemedButton } from '@/ui';

const { getResponsiveSizeExtended: scaleSize } = layoutHelpers;

/** Content of each page, in the order of `OnboardingSteps`. */
const pages = [
  {
    title: 'Microphone access',
    subtitle: 'We’ll need to hear your instrument for a smart feedback on your record.',
    image: images.autogradeOnboarding1,
  },
  {
    title: 'Tune your musical instrument',
    subtitle: 'A well-tuned musical instrument will provide an accurate result.',
    image: images.autogradeOnboarding2,
  },
  {
    title: 'Use your headphones during practice',
    subtitle: 'The absence of extraneous sounds will help the recording to be cleaner.',
    image: images.autogradeOnboarding3,
  },
  {
    title: 'Practice parts you want to improve',
    subtitle: 'Choose and cut the part of the musical composition that you want to practice.',
    image: images.autogradeOnboarding4,
  },
] as const;

/**
 * `onNext` gets the step that the user has just finished, not the one to show next.
 */
interface Props {
  step: OnboardingSteps;
  onNext: (step: OnboardingSteps) => void;
}

const CurrentStepComponent = ({ step, total }: { step: number; total: number }) => (
  <AppText rawText={`Step ${step} / ${total}`} oldColor="text900" style={styles.step} />
);

/** Page with a picture and a text, which are side by side in landscape. */
export function AutoGradeContentStepComponent({ step, onNext }: Props) {
  // The step is used as an index, so the values of `OnboardingSteps` must match positions 0 to 3
  // in `pages`. A new step needs an entry at its position. Without one, the lookup gives undefined
  // and the destructuring throws.
  const { title, subtitle, image } = pages[step];
  // This page has no step line, and its button has its own text, since pressing it can lead to a
  // permission request instead of just the next page.
  const isMicrophonePage = step === OnboardingSteps.FirstStep;
  const isLandscape = useIsLandscape();
  // Only the text is inside the `ScrollView`. The button stays below it, so it remains in reach
  // when the text is too long for the window.
  return (
    <View style={[styles.page, isLandscape && styles.sideBySide]}>
      <View style={styles.picture}>
        <Image source={image} resizeMode="cover" style={StyleSheet.absoluteFill} />
      </View>
      <View style={[styles.half, !isLandscape && styles.lowerHalf]}>
        <View style={[styles.content, isLandscape && !platform.isTablet && styles.tight]}>
          <ScrollView>
            {!isMicrophonePage && <CurrentStepComponent step={step} total={pages.length} />}
            <OnboardingTitleComponent title={title} subTitle={subtitle} contentStyle={styles.titleBlock} />
          </ScrollView>
          <ThemedButton
            text={isMicrophonePage ? 'Sounds good' : translate('screen_new_account.continue')}
            onPress={() => onNext(step)}
            style={styles.button}
          />
        </View>
      </View>
    </View>
  );
}

/**
 * Later entries in a style array win, which is how `lowerHalf` replaces the `flex: 1` of `half`,
 * and `tight` the scaled padding of `content`. In landscape, picture and text share the width
 * equally. In a window 1000 wide the text block gets 500. At 1400 its half is 700, but the block
 * stops at 600 and is centred.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  sideBySide: { flexDirection: 'row' },
  picture: { flex: 1, backgroundColor: colors.brandColor },
  half: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  // In portrait, the text takes half of the page. If it needs more, the picture shrinks.
  lowerHalf: { flexGrow: 0, flexBasis: 'auto', minHeight: '50%' },
  content: {
    flex: 1,
    width: '100%',
    maxWidth: 600,
    maxHeight: 520,
    paddingHorizontal: scaleSize(48),
    paddingVertical: scaleSize(32),
  },
  tight: { paddingHorizontal: 24, paddingVertical: 16 },
  step: {
    paddingVertical: scaleSize(8),
    borderTopWidth: 1,
    borderColor: colors.text900,
    fontSize: scaleSize(17),
    fontFamily: design.fontFamilyKivoSansRegular,
  },
  titleBlock: { width: 'auto', paddingHorizontal: 0, alignSelf: 'stretch' },
  button: { borderRadius: 22, backgroundColor: colors.brandColor },
});
