import { getQuestionIds, quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { createSelector, store } from '@/store';
import { tourInstallScreenStoreChunk } from './tourInstallScreenStoreChunk';
import { TourSteps } from './tourSteps';

const { getLastQuizStep, getQuizAnswersValues } = quizStoreChunk.props;

const titlesByPageId: Record<string, string> = {
  37: 'Your Instruments',
  40: 'Your Favorite genres',
  43: 'Your Level',
  73: 'Your topics',
  85: 'Your Age',
  100: 'Your goal',
  103: 'Your goal',
  337: 'Your frequency',
};

/**
 * Selects the content of the cards with the user's answers. There's one card for each question that has a list of
 * answers, even an empty one. `page` is the index of the question.
 */
export const getAnswerCards = createSelector([getQuestionIds, getQuizAnswersValues], (ids, values) =>
  ids.flatMap((id, page) => {
    const answers = values[`id${id}`];
    return answers ? { page, title: titlesByPageId[id] ?? 'Your preference', answers } : [];
  }),
);

/** Whether a question has no answer. Ignores the last page, which isn't shown when the user updates the answers. */
export const getIsAnyAnswerMissing = createSelector([getAnswerCards, getLastQuizStep], (cards, lastQuizStep) =>
  cards.some(({ page, answers }) => answers.length === 0 && page !== lastQuizStep),
);

export function openQuizAt(quizStep: number) {
  store.dispatch(quizStoreChunk.actions.setPartialFieldsCustom({ isQuizUpdated: true, isUpdateMode: true, quizStep }));
  store.dispatch(tourInstallScreenStoreChunk.actions.setStep(TourSteps.QUIZ_STEP));
}
