import { createReadTracker, handleError } from '@/api';
import { tourFunnelParams } from '@/modules/analytics/getRtParamsBySource';
import { AnalyticsEvents, catchAndReport, reportEvent, sendMessage } from '@/reporting';
import { createStateOutsideStore, getStoreValue, store, type Thunk } from '@/store';
import { getChosenAnswers, toQuizEventParams } from './quizHelpers';
import { quizDataService, tourAnswersService } from './quizServices';
import { getQuestionIds, quizStoreChunk } from './quizStoreChunk';
import { type ByPage, defaultQuizId, QuizTypes, type TQuizSavedAnswer } from './quizTypes';
import { sendAnswers, sendUnsentAnswers } from './unsentAnswers';

const { actions, props } = quizStoreChunk;

const reads = createReadTracker();
const quiz = createStateOutsideStore('user', () => ({
  lastSave: Promise.resolve(true),
  openings: 0,
  isOpen: false,
  /** Whether the last attempt to load the user's answers succeeded. */
  isLoaded: false,
}));

export const getTourQuizDataThunk =
  ({ quizId = defaultQuizId }: { quizId?: number } = {}): Thunk<Promise<void>> =>
  async (dispatch) => {
    dispatch(actions.setIsLoadingQuiz(true));
    try {
      dispatch(actions.setTourQuiz((await quizDataService(quizId)) ?? {}));
    } catch (error) {
      sendMessage('getTourQuizDataThunk', error);
    } finally {
      dispatch(actions.setIsLoadingQuiz(false));
    }
  };

/** Returns the loaded answers, except that answers changed by the user since the request stay as they are. */
function keepChoices(tourAnswers: TQuizSavedAnswer[], before: ByPage<number[]>) {
  const [ids, names] = [getStoreValue(props.getQuizAnswers), getStoreValue(props.getQuizAnswersValues)];
  return tourAnswers.map((page) => {
    const key = `id${page.quiz_page_id}`;
    const chosen = ids[key];
    if (!chosen?.length || chosen.join() === before[key]?.join()) return page;
    return { ...page, values: chosen.map((answer_id, index) => ({ answer_id, value: names[key]?.[index] ?? '' })) };
  });
}

/**
 * Loads the quiz, and then the user's answers. If the account has none, saves the answers that the user gave as a
 * guest. Doesn't do so while the quiz is open, because the quiz saves its answers at the end. If the account's answers
 * fail to load, those in the store stay.
 */
export const loadTourAnswerThunk = (): Thunk<Promise<void>> => (dispatch) =>
  reads.newest(async (isWanted) => {
    quiz.isLoaded = false;
    const before = getStoreValue(props.getQuizAnswers);
    await dispatch(getTourQuizDataThunk());
    try {
      await sendUnsentAnswers();
      const tourAnswers = await tourAnswersService(getStoreValue(props.getQuizExternalId));
      if (!isWanted()) return;
      if (tourAnswers.length > 0) {
        dispatch(actions.setTourDataCustom({ tourAnswers: keepChoices(tourAnswers, before) }));
      } else if (!quiz.isOpen && getChosenAnswers().names.length > 0) {
        await dispatch(sendTourAnswersThunk());
      }
      quiz.isLoaded = true;
    } catch (error) {
      handleError(error);
    }
  });

/** Called when the network is back. Loads the user's answers if they are missing, except while the quiz is open. */
export function loadMissingAnswers() {
  if (!quiz.isLoaded && !quiz.isOpen) void store.dispatch(loadTourAnswerThunk());
}

/** Saves the answers. Resolves to whether the service has accepted them. */
export const sendTourAnswersThunk = (): Thunk<Promise<boolean>> => (_, getState) => {
  const state = getState();
  const chosen = props.getQuizAnswers(state);
  const answers = getQuestionIds(state).map((id) => ({
    quiz_page_id: Number(id),
    values: chosen[`id${id}`] ?? [],
    type: QuizTypes.Question,
  }));
  return catchAndReport('sendTourAnswersThunk', false, async () => {
    await sendAnswers({ quiz_id: props.getQuizId(state), answers: JSON.stringify(answers) });
    return true;
  });
};

/** Resolves to whether the answers of the last quiz were saved. */
export const waitForAnswersSave = () => quiz.lastSave;

const reloadDelay = 1000;

/** Called when the quiz opens. Cancels the reload that follows an earlier quiz, as it could replace the new choices. */
export function markQuizOpened() {
  quiz.openings++;
  quiz.isOpen = true;
}

export const endQuizThunk = (): Thunk<Promise<void>> => async (dispatch) => {
  const opening = quiz.openings;
  quiz.isOpen = false;
  try {
    const { names, questions } = getChosenAnswers();
    reportEvent(AnalyticsEvents.TOUR_QUIZ_END, {
      value: Object.values(getStoreValue(props.getQuizAnalyticsQuestions)).at(-1),
      ui: Object.values(getStoreValue(props.getQuizAnalyticsUi)).at(-1),
      ...(questions.every(Boolean) ? toQuizEventParams(names, questions) : toQuizEventParams()),
      ...tourFunnelParams,
    });
    if (!getStoreValue(props.getIsNeedToUpdateAnswers)) return;

    dispatch(actions.setPartialFieldsCustom({ quizAnswersNames: names, quizQuestions: questions }));
    // Don't save an empty quiz: the user may have answered it on another device.
    quiz.lastSave = names.length > 0 ? dispatch(sendTourAnswersThunk()) : Promise.resolve(true);
    await quiz.lastSave;
    setTimeout(() => opening === quiz.openings && void dispatch(loadTourAnswerThunk()), reloadDelay);
  } catch (error) {
    handleError(error);
  }
};
