import { createExtendedStoreChunk, createSelector } from '@/store';
import { convertAnswersToState } from './convertAnswersToState';
import { quizConstants, translatePage } from './quizConstants';
import {
  type ByPage,
  defaultQuizAnswersKey,
  defaultQuizId,
  QuizTypes,
  type TQuiz,
  type TQuizPage,
  type TQuizSavedAnswer,
} from './quizTypes';

const { instrumentList, genreList, levelsList, mapStepIds } = quizConstants;

/** The built-in quiz, without answers. Restoring it keeps the changes that the service hasn't accepted yet. */
const initialQuiz = {
  quizId: defaultQuizId,
  quizExternalId: defaultQuizAnswersKey as number | string,
  /** Index of the last page. */
  lastQuizStep: 2,
  tourQuizDataNew: { 0: instrumentList, 1: genreList, 2: levelsList } as Record<number, TQuizPage>,
  /** Index of the current page, or a higher number after the last page. */
  quizStep: 0,
  /** Ids of the selected answers. `quizAnswersValues` has their texts in the same order. */
  quizAnswers: { id37: [], id40: [], id43: [] } as ByPage<number[]>,
  quizAnswersValues: { id37: [], id40: [], id43: [] } as ByPage<string[]>,
  /** Ids of the question pages: numbers from a loaded quiz, or strings from saved answers. */
  quizIds: [] as (number | string)[],
  quizAnalyticsQuestions: {
    id37: 'instrument',
    id40: 'genre',
    id43: 'level',
    id85: 'age',
    id100: 'goal1',
    id103: 'goal2',
  } as ByPage<string | undefined>,
  quizAnalyticsUi: {
    id37: 'question',
    id40: 'question',
    id43: 'question',
    id85: 'question',
    id100: 'question',
    id103: 'question',
  } as ByPage<string>,
  /** Texts of the saved answers on all pages. `quizQuestions` has the question of each. */
  quizAnswersNames: [] as string[],
  quizQuestions: [] as (string | undefined)[],
  userName: '',
  isQuizUpdated: false,
  isUpdateMode: false,
  isLoadingQuiz: false,
  abQuizData: {} as { id?: number; variation?: number },
  /** Whether the answers are saved at the end of the quiz. */
  isNeedToUpdateAnswers: true,
};

const initialState = {
  ...initialQuiz,
  /** Ids of the answers on pages that the user has changed, until the service accepts them. */
  changedAnswers: {} as ByPage<number[]>,
  /** Id of the user who made these changes, or null for a guest. Storage moves a guest's changes to their account. */
  changedBy: null as number | null,
};
type QuizState = typeof initialState;

const getPageKey = ({ quizStep, tourQuizDataNew }: Pick<QuizState, 'quizStep' | 'tourQuizDataNew'>) =>
  `id${tourQuizDataNew[quizStep]?.id ?? mapStepIds[quizStep]}`;

const mapPages = <Value>(pages: TQuizPage[], getValue: (page: TQuizPage) => Value) =>
  Object.fromEntries(pages.map((page) => [`id${page.id}`, getValue(page)]));

interface AnswerSelection {
  answerId: number;
  /** Text to store for the answer, which can differ from its title on the page. */
  title: string;
  isMultiSelect: boolean;
}

export const quizStoreChunk = createExtendedStoreChunk('quiz')({
  owner: 'user',
  initialState,
  // Includes the answers themselves, so that the user can see and change them without a network.
  persist: [
    'userName',
    'quizIds',
    'quizId',
    'quizExternalId',
    'quizAnswers',
    'quizAnswersValues',
    'changedAnswers',
    'changedBy',
    'quizAnswersNames',
    'quizQuestions',
  ],
  actions: {
    resetState: () => initialQuiz,
    resetTourStep: () => ({ quizStep: 0, isUpdateMode: false }),
    setPartialFieldsCustom: (fields: Partial<QuizState>) => fields,

    /** Stores a loaded quiz. If it has no pages or no id, restores the built-in one. */
    setTourQuiz: ({ id, external_id, ab_test, pages = [] }: TQuiz): Partial<QuizState> => {
      if (!id || pages.length === 0) return initialQuiz;
      const convertedPages = pages.map((page) => {
        const answers = (page.answers ?? []).map((answer) => ({ ...answer, data: answer.children ?? [] }));
        return translatePage({ ...page, answers });
      });
      return {
        quizId: id,
        quizExternalId: external_id,
        lastQuizStep: pages.length - 1,
        tourQuizDataNew: Object.fromEntries(convertedPages.entries()),
        quizIds: pages.filter(({ type }) => type === QuizTypes.Question).map((page) => page.id),
        quizAnalyticsQuestions: mapPages(pages, (page) => page.external_id),
        quizAnalyticsUi: mapPages(pages, ({ type }) => type),
        abQuizData: { id: ab_test?.ab_test_id, variation: ab_test?.variation },
      };
    },

    /** Selects an answer on the current page, or deselects it. */
    setTourQuizDataFlatItem: ({ answerId, title, isMultiSelect }: AnswerSelection, state) => {
      const { quizAnswers, quizAnswersValues, changedAnswers } = state;
      const pageKey = getPageKey(state);
      // Compare ids, because two answers can have the same text.
      const answerIndex = quizAnswers[pageKey]?.indexOf(answerId) ?? -1;
      function toggleEntry<Entry>(entries: Entry[] | undefined = [], entry: Entry) {
        if (answerIndex >= 0) return entries.filter((_, index) => index !== answerIndex);
        return isMultiSelect ? [...entries, entry] : [entry];
      }
      const selectedIds = toggleEntry(quizAnswers[pageKey], answerId);
      return {
        quizAnswers: { ...quizAnswers, [pageKey]: selectedIds },
        quizAnswersValues: { ...quizAnswersValues, [pageKey]: toggleEntry(quizAnswersValues[pageKey], title) },
        changedAnswers: { ...changedAnswers, [pageKey]: selectedIds },
      };
    },

    /** Called when the service has accepted these answers. Those that the user has changed again stay. */
    forgetChanges: (savedIdsByPage: ByPage<number[]>, { changedAnswers }) => ({
      changedAnswers: Object.fromEntries(
        Object.entries(changedAnswers).filter(([key, ids]) => ids.join() !== savedIdsByPage[key]?.join()),
      ),
    }),

    setQuizStepCustom: ({ skipNextAnswersIds }: { skipNextAnswersIds?: number[] | null }, state) => {
      const { quizStep, lastQuizStep, quizAnswers } = state;
      const shouldSkipNextPage = quizAnswers[getPageKey(state)]?.some((id) => skipNextAnswersIds?.includes(id));
      return { quizStep: quizStep + (shouldSkipNextPage && quizStep !== lastQuizStep ? 2 : 1) };
    },

    /** Stores the user's saved answers. If they don't fit the loaded quiz, restores the built-in one. */
    setTourDataCustom: ({ tourAnswers }: { tourAnswers?: TQuizSavedAnswer[] | null }, state) =>
      convertAnswersToState(tourAnswers ?? [], state) ?? { ...initialQuiz, isUpdateMode: true },
  },
});

const {
  getIsUpdateMode,
  getLastQuizStep,
  getQuizIds,
  getQuizStep,
  getTourQuizDataNew: getPages,
} = quizStoreChunk.props;

/** Selects the current page, or undefined after the last one. */
export const getTourQuizDataNew = createSelector([getQuizStep, getPages], (step, pages) => pages[step]);

/**
 * Selects the ids of the question pages. Prefers `quizIds`, because the loaded pages can be those of the built-in quiz,
 * which has fewer.
 */
export const getQuestionIds = createSelector([getQuizIds, getPages], (quizIds, pages) =>
  quizIds.length > 0 ? quizIds : Object.values(pages).map(({ id }) => id),
);

export const getCurrentQuizQuestionId = createSelector([getQuizStep, getPages], (quizStep, tourQuizDataNew) =>
  getPageKey({ quizStep, tourQuizDataNew }),
);

/** Whether the quiz is done. Update mode leaves out the last page, which is for new users, unless it's the only one. */
export const getIsQuizDone = createSelector(
  [getQuizStep, getLastQuizStep, getIsUpdateMode],
  (step, lastStep, isUpdateMode) => step > lastStep || (isUpdateMode && lastStep > 0 && step === lastStep),
);
