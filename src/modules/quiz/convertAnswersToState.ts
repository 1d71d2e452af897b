import { quizConstants } from './quizConstants';
import type { ByPage, TQuizSavedAnswer } from './quizTypes';

interface LoadedQuiz {
  /** Ids of the question pages: numbers from the quiz, or strings from saved answers. Empty if neither has loaded. */
  quizIds: (number | string)[];
  quizAnalyticsQuestions: ByPage<string | undefined>;
}

/** Returns the question of each answer, in the order of the pages. */
export const getQuestionsOfAnswers = (answers: ByPage<unknown[]>, questions: ByPage<string | undefined>) =>
  Object.entries(answers).flatMap(([pageKey, pageAnswers]) =>
    pageAnswers.map(() => questions[pageKey] ?? questions[quizConstants.oldIdsAnswersMap[pageKey] ?? '']),
  );

/** Converts saved answers to quiz state. Returns undefined if there are none or they don't fit the loaded quiz. */
export function convertAnswersToState(
  savedAnswers: TQuizSavedAnswer[],
  { quizIds, quizAnalyticsQuestions }: LoadedQuiz,
) {
  const mapAnswersByPage = <Value>(getValue: (value: { answer_id: number; value: string }) => Value): ByPage<Value[]> =>
    Object.fromEntries(
      savedAnswers.map(({ quiz_page_id, values = [] }) => [`id${quiz_page_id}`, values.map(getValue)]),
    );

  const quizAnswers = mapAnswersByPage(({ answer_id }) => answer_id);
  const quizQuestions = getQuestionsOfAnswers(quizAnswers, quizAnalyticsQuestions);
  const quizAnswersNames = savedAnswers
    .filter(({ quiz_page_id }, index) => quizIds.length === 0 || String(quizIds[index]) === String(quiz_page_id))
    .flatMap(({ values = [] }) => values.map(({ value }) => value));

  const matchesQuiz = quizQuestions.every(Boolean) && quizQuestions.length === quizAnswersNames.length;
  if (savedAnswers.length === 0 || !matchesQuiz) return undefined;
  return {
    quizAnswers,
    quizAnswersValues: mapAnswersByPage(({ value }) => value),
    quizIds: savedAnswers.map(({ quiz_page_id }) => String(quiz_page_id)),
    quizAnswersNames,
    quizQuestions,
  };
}
