import { useEffect, useRef } from 'react';
import { tourFunnelParams } from '@/modules/analytics/getRtParamsBySource';
import { getChosenAnswers, toQuizEventParams } from '@/modules/quiz/quizHelpers';
import { getCurrentQuizQuestionId, quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, useValues } from '@/store';

const { props } = quizStoreChunk;

const getPageParams = (key: string) => ({
  ...tourFunnelParams,
  ui: getStoreValue(props.getQuizAnalyticsUi)[key],
  value: getStoreValue(props.getQuizAnalyticsQuestions)[key],
});

const isPageShown = () => getStoreValue(props.getQuizStep) <= getStoreValue(props.getLastQuizStep);

/** Reports the answer that the user has selected or deselected on a page. */
function reportChoice(key: string, previousAnswers: string[] = [], currentAnswers: string[] = []) {
  const pageParams = getPageParams(key);
  const reportOption = (eventTitle: string, text = '') =>
    reportEvent(eventTitle, { ...pageParams, ...toQuizEventParams([text], [pageParams.value]) });
  const removedAnswer = previousAnswers.find((text, index) => text !== currentAnswers[index]);

  if (currentAnswers.length < previousAnswers.length)
    reportOption(AnalyticsEvents.TOUR_QUIZ_OPTION_UNSELECT, removedAnswer);
  else if (currentAnswers.length > previousAnswers.length || removedAnswer)
    reportOption(AnalyticsEvents.TOUR_QUIZ_OPTION_SELECT, currentAnswers.at(-1));
}

function reportPageDone(key: string) {
  const { names, questions } = getChosenAnswers();
  const answers = toQuizEventParams(names, questions);
  reportEvent(AnalyticsEvents.TOUR_QUIZ_STEP_SUCCESS, { ...getPageParams(key), ...answers });
  if (getStoreValue(props.getIsUpdateMode)) {
    reportEvent(AnalyticsEvents.TOUR_QUIZ_INSTRUMENT_UPDATE, { ...tourFunnelParams, ...answers });
  }
}

/** Reports the user's progress in the quiz. */
export function TourQuizRtAnalytics() {
  const [step, values] = useValues([props.getQuizStep, props.getQuizAnswersValues]);
  const lastValues = useRef(values);
  const lastPage = useRef<{ step: number; key: string }>(undefined);

  useEffect(() => reportEvent(AnalyticsEvents.TOUR_QUIZ_START, tourFunnelParams), []);

  useEffect(() => {
    const key = getStoreValue(getCurrentQuizQuestionId);
    if (isPageShown()) reportChoice(key, lastValues.current[key], values[key]);
    lastValues.current = values;
  }, [values]);

  useEffect(() => {
    const key = getStoreValue(getCurrentQuizQuestionId);
    if (isPageShown()) reportEvent(AnalyticsEvents.TOUR_QUIZ_STEP_VIEW, getPageParams(key));
    if (lastPage.current?.step === step - 1) reportPageDone(lastPage.current.key);
    lastPage.current = { step, key };
  }, [step]);

  return null;
}
