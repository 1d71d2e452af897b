import { reportEvent } from '@/reporting';
import { getStoreValue } from '@/store';
import { getQuestionsOfAnswers } from './convertAnswersToState';
import { quizStoreChunk } from './quizStoreChunk';

const { getQuizAnalyticsQuestions, getQuizAnswers, getQuizAnswersNames, getQuizAnswersValues, getQuizQuestions } =
  quizStoreChunk.props;

/** Returns answers as event parameters: a list of names, and a list with the question of each. */
export const toQuizEventParams = (names: string[] = [], questions: (string | undefined)[] = []) => ({
  'quiz_answer.value': names,
  'quiz_answer.question': questions,
});

/** Returns the answers that are selected at the moment on all pages, and the question of each. */
export function getSelectedAnswers() {
  const textsByPage = getStoreValue(getQuizAnswersValues);
  return {
    names: Object.values(textsByPage).flat(),
    questions: getQuestionsOfAnswers(textsByPage, getStoreValue(getQuizAnalyticsQuestions)),
  };
}

export const quizHelpers = {
  /** Returns the instruments that the user selected in the tour, as event parameters. */
  getUserInstrumentsFromTour() {
    const instruments = getStoreValue(getQuizAnswersValues)['id37'] ?? [];
    return {
      ui: 'Practice',
      'params.key': instruments.map(() => 'instrument'),
      'params.value': instruments.map(() => 0),
      'params.str_value': instruments,
    };
  },

  /**
   * Returns the saved answers as parameters of the event at the end of the tour. If they are incomplete, returns empty
   * lists and reports a separate event.
   */
  getQuizAnswersRt() {
    const names = getStoreValue(getQuizAnswersNames);
    const questions = getStoreValue(getQuizQuestions);
    const hasFirstAndLastAnswer = [names, questions].every((list) => list[0] && list.at(-1));
    if (hasFirstAndLastAnswer && names.length === questions.length) return toQuizEventParams(names, questions);
    reportEvent('Empty quiz answers1', {
      tourAnswerNames: names,
      quizQuestions: questions,
      quizAnswers: getStoreValue(getQuizAnswers),
      quizAnalyticsQuestions: getStoreValue(getQuizAnalyticsQuestions),
    });
    return toQuizEventParams();
  },
};
