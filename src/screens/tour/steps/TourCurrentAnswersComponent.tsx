/*
 * Shows a card for each quiz page with the chosen answers, and a button whose role depends on
 * whether the quiz has been updated. Pressing a card opens the quiz at its page. With no answers
 * at all there is nothing to list, so the component renders nothing and opens the quiz directly.
 */
import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { getAnswerCards, getIsAnyAnswerMissing, openQuizAt } from '@/modules/tour/currentAnswers';
import { tourInstallScreenStoreChunk } from '@/modules/tour/tourInstallScreenStoreChunk';
import { TourSteps } from '@/modules/tour/tourSteps';
import { useActions, useValues } from '@/store';
import {
  AnimationCheckbox,
  AppText,
  brandColors,
  CommonTouchable,
  FadeAnimationComponent,
  NavigationIconButton,
  OnboardingTitleComponent,
  useAppSafeArea,
} from '@/ui';
import { TourBottomComponent } from '../parts/TourBottomComponent';
import { scaleSize, tourStyles } from '../parts/tourStyles';

/** Lists the user's answers. The preferences update starts here, and returns here after the quiz. */
export function TourCurrentAnswersComponent() {
  const [cards, isAnyMissing, isQuizUpdated] = useValues([
    getAnswerCards,
    getIsAnyAnswerMissing,
    quizStoreChunk.props.getIsQuizUpdated,
  ]);
  const { setStep } = useActions({ setStep: tourInstallScreenStoreChunk.actions.setStep });
  const { top } = useAppSafeArea();
  // One answered page is enough to show the list. Pages without answers still get a card, with an
  // unchecked mark, and can be pressed to fill them in.
  const hasAnswers = cards.some(({ answers }) => answers.length > 0);

  // Opening the quiz changes state elsewhere, so it happens in an effect and not while rendering.
  // It runs again if the last answer disappears while this screen is mounted.
  useEffect(() => {
    if (!hasAnswers) openQuizAt(0);
  }, [hasAnswers]);

  // Must stay below the hooks, because React needs them to run in the same order on every render.
  if (!hasAnswers) return null;
  // Before an update, the button opens the quiz at page 0 and is enabled even if answers are
  // missing. Once isQuizUpdated is true, it continues to the personal animation instead, and stays
  // disabled until no answer is missing. Label, disabled state and action all depend on the same
  // flag, so change them together.
  return (
    <FadeAnimationComponent exitDuration={500} style={{ paddingTop: top }}>
      <ScrollView>
        <View style={[tourStyles.column, styles.header]}>
          <View style={styles.back}>
            <NavigationIconButton source="iosBackIcon" onPress={NavigationService.goBack} />
          </View>
        </View>
        <OnboardingTitleComponent title={translate('preferences.current_preferences')} />
        <View style={[tourStyles.column, styles.cards]}>
          {cards.map(({ page, title, answers }) => (
            <CommonTouchable key={page} onPress={() => openQuizAt(page)} style={styles.card}>
              <View style={styles.texts}>
                <AppText font="f14w500vf" adaptiveSize brandColor="contentSecondary" rawText={title} />
                <AppText font="f17w450vf" adaptiveSize rawText={answers.join(', ')} />
              </View>
              <AnimationCheckbox checked={answers.length > 0} checkBoxStyle={styles.tick} />
            </CommonTouchable>
          ))}
        </View>
      </ScrollView>
      <TourBottomComponent
        isNewDesign
        text={translate(isQuizUpdated ? 'marketing.continue' : 'preferences.update')}
        disabled={isQuizUpdated && isAnyMissing}
        onPress={() => (isQuizUpdated ? setStep(TourSteps.PERSONAL_ANIMATION_SCREEN) : openQuizAt(0))}
      />
    </FadeAnimationComponent>
  );
}

/**
 * The card's texts take the free width, so a long list of answers wraps instead of pushing the
 * mark out.
 */
const styles = StyleSheet.create({
  header: { paddingVertical: scaleSize(12) },
  back: { alignSelf: 'flex-start', marginStart: -12 },
  cards: { gap: scaleSize(10), paddingVertical: scaleSize(20) },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: scaleSize(12),
    padding: scaleSize(16),
    paddingEnd: scaleSize(8),
    borderRadius: 16,
    backgroundColor: brandColors.additionalDefaultSubdued,
  },
  texts: { flex: 1, gap: scaleSize(4) },
  tick: { borderColor: brandColors.accentBrand, backgroundColor: brandColors.accentBrand },
});
