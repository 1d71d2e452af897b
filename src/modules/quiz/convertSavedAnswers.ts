import { quizConstants } from './quizConstants';
import type { ByPage, TQuizSavedAnswer } from './quizTypes';

interface LoadedQuiz {
  /** Texts where they come from earlier answers, as when the quiz itself hasn't come. The built-in quiz lists none. */
  quizIds: (number | string)[];
  quizAnalyticsQuestions: ByPage<string | undefined>;
}

/** The question of every answer, page after page. */
export const getQuestionsOfAnswers = (answers: ByPage<unknown[]>, questions: ByPage<string | undefined>) =>
  Object.entries(answers).flatMap(([key, list]) =>
    list.map(() => questions[key] ?? questions[quizConstants.oldIdsAnswersMap[key] ?? '']),
  );

/** What saved answers change in the quiz; nothing when they don't belong to the quiz that is loaded. */
export function convertSavedAnswers(saved: TQuizSavedAnswer[], { quizIds, quizAnalyticsQuestions }: LoadedQuiz) {
  const byPage = <Value>(pick: (value: { answer_id: number; value: string }) => Value): ByPage<Value[]> =>
    Object.fromEntries(saved.map(({ quiz_page_id, values = [] }) => [`id${quiz_page_id}`, values.map(pick)]));

  const quizAnswers = byPage(({ answer_id }) => answer_id);
  const quizQuestions = getQuestionsOfAnswers(quizAnswers, quizAnalyticsQuestions);
  const quizAnswersNames = saved
    .filter(({ quiz_page_id }, index) => quizIds.length === 0 || String(quizIds[index]) === String(quiz_page_id))
    .flatMap(({ values = [] }) => values.map(({ value }) => value));

  const isFitting = quizQuestions.every(Boolean) && quizQuestions.length === quizAnswersNames.length;
  if (saved.length === 0 || !isFitting) return undefined;
  return {
    quizAnswers,
    quizAnswersValues: byPage(({ value }) => value),
    quizIds: saved.map(({ quiz_page_id }) => String(quiz_page_id)),
    quizAnswersNames,
    quizQuestions,
  };
}
