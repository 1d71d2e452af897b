/*
 * Renders nothing and turns changes in the quiz store into analytics events. One effect compares
 * the current page's previous and new answers, and the other follows the step number. Each keeps
 * the last value it saw in a ref and replaces it after reporting, because the next comparison
 * starts from there.
 */
import { useEffect, useRef } from 'react';
import { tourFunnelParams } from '@/modules/analytics/getRtParamsBySource';
import { getSelectedAnswers, toQuizEventParams } from '@/modules/quiz/quizHelpers';
import { getCurrentQuizQuestionId, quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, useValues } from '@/store';

const { props } = quizStoreChunk;

const getPageParams = (pageKey: string) => ({
  ...tourFunnelParams,
  ui: getStoreValue(props.getQuizAnalyticsUi)[pageKey],
  value: getStoreValue(props.getQuizAnalyticsQuestions)[pageKey],
});

/**
 * False once the step has passed the last one. Views and choices are then skipped, but completion
 * of the last page is still reported.
 */
const isPageShown = () => getStoreValue(props.getQuizStep) <= getStoreValue(props.getLastQuizStep);

/** Reports the answer that the user has selected or deselected on a page. */
function reportChoice(pageKey: string, previousAnswers: string[] = [], currentAnswers: string[] = []) {
  const pageParams = getPageParams(pageKey);
  const reportOption = (eventTitle: string, text = '') =>
    reportEvent(eventTitle, { ...pageParams, ...toQuizEventParams([text], [pageParams.value]) });
  // First answer that is gone or has moved: from ['a', 'b', 'c'] to ['a', 'c'] it is 'b', because
  // index 1 differs. This relies on stored answers keeping their order, with new ones added at the
  // end.
  const removedAnswer = previousAnswers.find((text, index) => text !== currentAnswers[index]);

  // With equal lengths, ['a'] to ['b'] is a changed single choice: removedAnswer is 'a', so 'b' is
  // reported as selected. Unchanged lists report nothing.
  if (currentAnswers.length < previousAnswers.length)
    reportOption(AnalyticsEvents.TOUR_QUIZ_OPTION_UNSELECT, removedAnswer);
  else if (currentAnswers.length > previousAnswers.length || removedAnswer)
    reportOption(AnalyticsEvents.TOUR_QUIZ_OPTION_SELECT, currentAnswers.at(-1));
}

function reportPageDone(pageKey: string) {
  const { names, questions } = getSelectedAnswers();
  const answerParams = toQuizEventParams(names, questions);
  reportEvent(AnalyticsEvents.TOUR_QUIZ_STEP_SUCCESS, { ...getPageParams(pageKey), ...answerParams });
  if (getStoreValue(props.getIsUpdateMode)) {
    reportEvent(AnalyticsEvents.TOUR_QUIZ_INSTRUMENT_UPDATE, { ...tourFunnelParams, ...answerParams });
  }
}

/** Reports the user's progress in the quiz. */
export function TourQuizRtAnalytics() {
  const [step, answersByPage] = useValues([props.getQuizStep, props.getQuizAnswersValues]);
  const previousAnswersByPage = useRef(answersByPage);
  const previousPage = useRef<{ step: number; pageKey: string }>(undefined);

  useEffect(() => reportEvent(AnalyticsEvents.TOUR_QUIZ_START, tourFunnelParams), []);

  useEffect(() => {
    const pageKey = getStoreValue(getCurrentQuizQuestionId);
    if (isPageShown()) reportChoice(pageKey, previousAnswersByPage.current[pageKey], answersByPage[pageKey]);
    previousAnswersByPage.current = answersByPage;
  }, [answersByPage]);

  useEffect(() => {
    const pageKey = getStoreValue(getCurrentQuizQuestionId);
    if (isPageShown()) reportEvent(AnalyticsEvents.TOUR_QUIZ_STEP_VIEW, getPageParams(pageKey));
    // Moving forward by exactly one step completes the page that was left. The first render, steps
    // back and jumps don't match.
    if (previousPage.current?.step === step - 1) reportPageDone(previousPage.current.pageKey);
    previousPage.current = { step, pageKey };
  }, [step]);

  return null;
}
