import { createExtendedStoreChunk, createSelector } from '@/store';
import { convertSavedAnswers } from './convertSavedAnswers';
import { quizConstants } from './quizConstants';
import {
  type ByPage,
  defaultAnswersKey,
  defaultQuizId,
  QuizTypes,
  type TQuiz,
  type TQuizPage,
  type TQuizSavedAnswer,
} from './quizTypes';

interface QuizState {
  quizId: number;
  quizExternalId: number | string;
  /** The last page's position. */
  lastQuizStep: number;
  tourQuizDataNew: Record<number, TQuizPage>;
  /** The page shown; beyond the last one the quiz is done. */
  quizStep: number;
  /** The chosen answers' ids, and what is recorded for them, one beside the other. */
  quizAnswers: ByPage<number[]>;
  quizAnswersValues: ByPage<string[]>;
  /** Keys of the pages on which the user has changed an answer since the quiz last saved its answers. */
  changedPages: string[];
  /** The question pages: numbers from a quiz, texts from saved answers. */
  quizIds: (number | string)[];
  quizAnalyticsQuestions: ByPage<string | undefined>;
  quizAnalyticsUi: ByPage<string>;
  /** The saved answers of all pages, and the question of each. */
  quizAnswersNames: string[];
  quizQuestions: (string | undefined)[];
  userName: string;
  isQuizUpdated: boolean;
  isUpdateMode: boolean;
  isLoadingQuiz: boolean;
  abQuizData: { id?: number; variation?: number };
  /** Whether the end of the quiz saves its answers. */
  isNeedToUpdateAnswers: boolean;
}

const { instrumentList, genreList, levelsList, mapStepIds } = quizConstants;

const initialState: QuizState = {
  quizId: defaultQuizId,
  quizExternalId: defaultAnswersKey,
  lastQuizStep: 2,
  tourQuizDataNew: { 0: instrumentList, 1: genreList, 2: levelsList },
  quizStep: 0,
  quizAnswers: { id37: [], id40: [], id43: [] },
  quizAnswersValues: { id37: [], id40: [], id43: [] },
  changedPages: [],
  quizIds: [],
  quizAnalyticsQuestions: {
    id37: 'instrument',
    id40: 'genre',
    id43: 'level',
    id85: 'age',
    id100: 'goal1',
    id103: 'goal2',
  },
  quizAnalyticsUi: {
    id37: 'question',
    id40: 'question',
    id43: 'question',
    id85: 'question',
    id100: 'question',
    id103: 'question',
  },
  quizAnswersNames: [],
  quizQuestions: [],
  userName: '',
  isQuizUpdated: false,
  isUpdateMode: false,
  isLoadingQuiz: false,
  abQuizData: {},
  isNeedToUpdateAnswers: true,
};

const getPageKey = ({ quizStep, tourQuizDataNew }: Pick<QuizState, 'quizStep' | 'tourQuizDataNew'>) =>
  `id${tourQuizDataNew[quizStep]?.id ?? mapStepIds[quizStep]}`;

const mapPages = <Value>(pages: TQuizPage[], getValue: (page: TQuizPage) => Value) =>
  Object.fromEntries(pages.map((page) => [`id${page.id}`, getValue(page)]));

interface Choice {
  answerId: number;
  /** What to record. */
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
    'changedPages',
    'quizAnswersNames',
    'quizQuestions',
  ],
  actions: {
    resetState: () => initialState,
    resetTourStep: () => ({ quizStep: 0, isUpdateMode: false }),
    setPartialFieldsCustom: (fields: Partial<QuizState>) => fields,

    /** A quiz without pages or without an id brings the built-in one back. */
    setTourQuiz: ({ id, external_id, ab_test, pages = [] }: TQuiz): Partial<QuizState> => {
      if (!id || pages.length === 0) return initialState;
      const stored = pages.map((page) => ({
        ...page,
        answers: (page.answers ?? []).map((answer) => ({ ...answer, data: answer.children ?? [] })),
      }));
      return {
        quizId: id,
        quizExternalId: external_id,
        lastQuizStep: pages.length - 1,
        tourQuizDataNew: Object.fromEntries(stored.entries()),
        quizIds: pages.filter(({ type }) => type === QuizTypes.Question).map((page) => page.id),
        quizAnalyticsQuestions: mapPages(pages, (page) => page.external_id),
        quizAnalyticsUi: mapPages(pages, ({ type }) => type),
        abQuizData: { id: ab_test?.ab_test_id, variation: ab_test?.variation },
      };
    },

    /** Chooses an answer of the page shown, or takes the choice back. */
    setTourQuizDataFlatItem: ({ answerId, title, isMultiSelect }: Choice, state) => {
      const { quizAnswers, quizAnswersValues, changedPages } = state;
      const key = getPageKey(state);
      // The id alone decides: two answers may record the same text.
      const position = quizAnswers[key]?.indexOf(answerId) ?? -1;
      function toggle<Entry>(entries: Entry[] | undefined = [], entry: Entry) {
        if (position >= 0) return entries.filter((_, index) => index !== position);
        return isMultiSelect ? [...entries, entry] : [entry];
      }
      return {
        quizAnswers: { ...quizAnswers, [key]: toggle(quizAnswers[key], answerId) },
        quizAnswersValues: { ...quizAnswersValues, [key]: toggle(quizAnswersValues[key], title) },
        changedPages: [...new Set([...changedPages, key])],
      };
    },

    setQuizStepCustom: ({ skipNextAnswersIds }: { skipNextAnswersIds?: number[] | null }, state) => {
      const { quizStep, lastQuizStep, quizAnswers } = state;
      const isNextSkipped = quizAnswers[getPageKey(state)]?.some((id) => skipNextAnswersIds?.includes(id));
      return { quizStep: quizStep + (isNextSkipped && quizStep !== lastQuizStep ? 2 : 1) };
    },

    /** Takes the user's saved answers; those that don't fit the loaded quiz bring the built-in one back. */
    setTourDataCustom: ({ tourAnswers }: { tourAnswers?: TQuizSavedAnswer[] | null }, state) =>
      convertSavedAnswers(tourAnswers ?? [], state) ?? { ...initialState, isUpdateMode: true },
  },
});

const {
  getIsUpdateMode,
  getLastQuizStep,
  getQuizIds,
  getQuizStep,
  getTourQuizDataNew: getPages,
} = quizStoreChunk.props;

/** The page shown, none beyond the last. */
export const getTourQuizDataNew = createSelector([getQuizStep, getPages], (step, pages) => pages[step]);

/** Of the user's own quiz, also while the built-in one stands in for it, which has fewer and lists none. */
export const getQuestionIds = createSelector([getQuizIds, getPages], (quizIds, pages) =>
  quizIds.length > 0 ? quizIds : Object.values(pages).map(({ id }) => id),
);

export const getCurrentQuizQuestionId = createSelector([getQuizStep, getPages], (quizStep, tourQuizDataNew) =>
  getPageKey({ quizStep, tourQuizDataNew }),
);

/** An update ends before the last page, which only encourages newcomers, unless there is no other. */
export const getIsQuizDone = createSelector(
  [getQuizStep, getLastQuizStep, getIsUpdateMode],
  (step, last, isUpdateMode) => step > last || (isUpdateMode && last > 0 && step === last),
);
