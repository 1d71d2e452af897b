import { reportEvent } from '@/reporting';
import { getStoreValue } from '@/store';
import { getQuestionsOfAnswers } from './convertSavedAnswers';
import { quizStoreChunk } from './quizStoreChunk';

const { getQuizAnalyticsQuestions, getQuizAnswers, getQuizAnswersNames, getQuizAnswersValues, getQuizQuestions } =
  quizStoreChunk.props;

/** Reports carry answers as two lists side by side. */
export const toAnswerParams = (names: string[] = [], questions: (string | undefined)[] = []) => ({
  'quiz_answer.value': names,
  'quiz_answer.question': questions,
});

/** What is chosen on all pages right now, and the question of each. */
export function getChosenAnswers() {
  const values = getStoreValue(getQuizAnswersValues);
  return {
    names: Object.values(values).flat(),
    questions: getQuestionsOfAnswers(values, getStoreValue(getQuizAnalyticsQuestions)),
  };
}

export const quizHelpers = {
  /** How reports name the instruments that the user chose in the tour. */
  getUserInstrumentsFromTour() {
    const instruments = getStoreValue(getQuizAnswersValues)['id37'] ?? [];
    return {
      ui: 'Practice',
      'params.key': instruments.map(() => 'instrument'),
      'params.value': instruments.map(() => 0),
      'params.str_value': instruments,
    };
  },

  /** The saved answers for the report of the tour's end. Unusable ones get a report of their own. */
  getQuizAnswersRt() {
    const names = getStoreValue(getQuizAnswersNames);
    const questions = getStoreValue(getQuizQuestions);
    const hasBothEnds = [names, questions].every((list) => list[0] && list.at(-1));
    if (hasBothEnds && names.length === questions.length) return toAnswerParams(names, questions);
    reportEvent('Empty quiz answers1', {
      tourAnswerNames: names,
      quizQuestions: questions,
      quizAnswers: getStoreValue(getQuizAnswers),
      quizAnalyticsQuestions: getStoreValue(getQuizAnalyticsQuestions),
    });
    return toAnswerParams();
  },
};
