/*
 * Runs the quiz: it reads the current page and answers from the store, and draws either a question
 * or a text page above a shared button. Pressing the button locks it, remembers the current step
 * for the back button, and asks the store for the next page. The store decides which page that is,
 * so steps may be skipped. Settings and history live in local hooks, and are lost when the
 * component unmounts.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet } from 'react-native';
import { AutoFocusArea } from '@platform';
import { useDebouncedCallback } from '@/core';
import { translate } from '@/locale';
import { useIsQuizExp } from '@/modules/ab/experimentFlags';
import { useBackPress } from '@/modules/navigation/navigationHooks';
import { parsePageSettings } from '@/modules/quiz/pageSettings';
import { getCurrentQuizQuestionId, getTourQuizDataNew, quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { markQuizOpened, endQuizThunk } from '@/modules/quiz/quizThunks';
import type { TQuizPage } from '@/modules/quiz/quizTypes';
import { tourInstallScreenStoreChunk } from '@/modules/tour/tourInstallScreenStoreChunk';
import { TourSteps } from '@/modules/tour/tourSteps';
import { getStoreValue, useActions, useValues } from '@/store';
import { colors, FadeAnimationComponent, globalStyles, Loader, useAppSafeArea } from '@/ui';
import { TourBottomComponent } from '../parts/TourBottomComponent';
import { QuizSocialProofComponent } from './QuizSocialProofComponent';
import { TourAccordionAnswersListComponent } from './TourAccordionAnswersListComponent';
import { TourQuizRtAnalytics } from './TourQuizRtAnalytics';

const { actions, props } = quizStoreChunk;
const { getStep } = tourInstallScreenStoreChunk.props;
const lockDuration = 300;

/** Returns the settings that the page had when it opened, or those of the previous page if they are invalid. */
function usePageSettings(quizStep: number, page: TQuizPage | undefined) {
  const [openedPage, setOpenedPage] = useState(() => ({ quizStep, settings: parsePageSettings(page) ?? {} }));
  // Setting state during rendering makes React render again before it draws the children, so a new
  // step isn't shown with the previous page's settings. The stored step then matches, which ends
  // the repetition.
  if (openedPage.quizStep !== quizStep)
    setOpenedPage({ quizStep, settings: parsePageSettings(page) ?? openedPage.settings });
  return openedPage.settings;
}

/** Lets the back button return to the previous pages. Call the returned function before opening the next page. */
function useBackNavigation(quizStep: number) {
  const { setQuizStep } = useActions({ setQuizStep: actions.setQuizStep });
  // Holds the steps that the user left with the button, oldest first. Subtracting 1 from the step
  // wouldn't do, as pages can be skipped. With [0, 2] and step 5 open, going back opens step 2 and
  // leaves [0].
  const [previousSteps, setPreviousSteps] = useState<number[]>([]);
  function goBack() {
    // The `!` relies on the condition passed to `useBackPress` below: there must be a remembered
    // step.
    setQuizStep(previousSteps.at(-1)!);
    setPreviousSteps(previousSteps.slice(0, -1));
  }
  useBackPress(goBack, previousSteps.length > 0);
  // The function adds the step of the render that created it, which is the page being left.
  return () => setPreviousSteps([...previousSteps, quizStep]);
}

/** Shows the current page of the quiz. When it unmounts, the quiz ends and the answers are saved. */
export function TourQuizContainer({ isNewDesign = false }: { isNewDesign?: boolean }) {
  const [quizStep, page, pageKey, quizAnswers, isLoading, abQuizData, isUpdateMode] = useValues([
    props.getQuizStep,
    getTourQuizDataNew,
    getCurrentQuizQuestionId,
    props.getQuizAnswers,
    props.getIsLoadingQuiz,
    props.getAbQuizData,
    props.getIsUpdateMode,
  ]);
  const { turnPage, endQuiz } = useActions({ turnPage: actions.setQuizStepCustom, endQuiz: endQuizThunk });
  // Missing settings mean an ordinary question with a single choice.
  const { multiple = false, quizType, skipNextAnswersIds, isInitTest = false } = usePageSettings(quizStep, page);
  const { top } = useAppSafeArea();
  const rememberPage = useBackNavigation(quizStep);
  const [isLocked, setIsLocked] = useState(false);
  const delayedUnlock = useDebouncedCallback(() => setIsLocked(false), lockDuration);
  const isSocialProof = quizType === 'social_proof';
  // A page that has no answers yet gives an empty list, which disables the button on a question.
  const selectedIds = quizAnswers[pageKey] ?? [];

  useIsQuizExp({ idExp: abQuizData.id, isInitTest });
  // The cleanup reads the tour step from the store when it runs, because a value from rendering
  // could be outdated by then. `void` discards the result, as an effect's cleanup should return
  // nothing.
  useEffect(() => {
    markQuizOpened();
    // The quiz doesn't end if the user goes back to the greeting.
    return () => void (getStoreValue(getStep) < TourSteps.QUIZ_STEP || endQuiz());
  }, [endQuiz]);

  // The effect event sees the latest mode and settings without making them dependencies. As
  // dependencies, a change in either could turn the page a second time. This path doesn't call
  // `rememberPage`, so the back button doesn't return to a page that was skipped automatically.
  const skipPageInUpdateMode = useEffectEvent(() => isUpdateMode && turnPage({ skipNextAnswersIds }));
  useEffect(() => {
    if (isSocialProof) skipPageInUpdateMode();
  }, [isSocialProof]);

  /** Opens the next page, and then ignores taps for a moment, so that a double tap doesn't skip a page. */
  function openNextPage() {
    // The lock is set at once and released 300 ms after the last call, so the next page's button
    // is briefly inactive without looking disabled.
    setIsLocked(true);
    delayedUnlock.call();
    rememberPage();
    turnPage({ skipNextAnswersIds });
  }

  // The loader replaces only the output. The hooks above have already run, so the quiz counts as
  // opened even while it loads.
  if (isLoading) return <Loader isFullScreen />;
  // The key on the focus area remounts the content at each step, which restarts its animations and
  // timers. The button stays outside it and keeps its instance. A text page can be left at once,
  // while a question needs at least one selected answer.
  return (
    <FadeAnimationComponent duration={300} exitDuration={500} style={[styles.area, { paddingTop: top }]}>
      {page && (
        <AutoFocusArea key={quizStep} style={globalStyles.flex1FullWidth}>
          {isSocialProof ? (
            <QuizSocialProofComponent quizData={page} quizAnswers={quizAnswers} />
          ) : (
            <TourAccordionAnswersListComponent
              quizData={page}
              selectedIds={selectedIds}
              isMultiSelect={multiple}
              isNewDesign={isNewDesign}
            />
          )}
        </AutoFocusArea>
      )}
      <TourQuizRtAnalytics />
      <TourBottomComponent
        text={translate('marketing.continue')}
        disabled={!isSocialProof && selectedIds.length === 0}
        isLocked={isLocked}
        isNewDesign={isNewDesign}
        color={colors.tourUpdateBg}
        onPress={openNextPage}
      />
    </FadeAnimationComponent>
  );
}

/**
 * Content is aligned to the bottom, so the button stays there even when there is no page to draw.
 */
const styles = StyleSheet.create({ area: { justifyContent: 'flex-end', overflow: 'hidden' } });
