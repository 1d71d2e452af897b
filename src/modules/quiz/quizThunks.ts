import { createReadTracker, handleError, isResponse } from '@/api';
import { tourFunnelParams } from '@/modules/analytics/getRtParamsBySource';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { AnalyticsEvents, catchAndReport, reportEvent, sendMessage } from '@/reporting';
import { createStateOutsideStore, getStoreValue, store, type Thunk } from '@/store';
import { getChosenAnswers, toQuizEventParams } from './quizHelpers';
import { quizDataService, quizService, tourAnswersService } from './quizServices';
import { getQuestionIds, quizStoreChunk } from './quizStoreChunk';
import { type ByPage, defaultQuizId, QuizTypes, type TQuizSavedAnswer } from './quizTypes';
import { takeUnsentAnswers } from './unsentAnswers';

const { actions, props } = quizStoreChunk;

const reads = createReadTracker();
const quiz = createStateOutsideStore('user', () => ({
  lastSave: Promise.resolve(true),
  openings: 0,
  isOpen: false,
  /** Whether the last attempt to load the user's answers succeeded. */
  isLoaded: false,
  /** Changed answers that the service has rejected. The user knows, so the next load replaces them. */
  rejected: undefined as ByPage<number[]> | undefined,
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

/**
 * Drops the unsaved changes of a guest who has signed in, because they would replace the account's answers. After an
 * upgrade of the app, takes over those that the earlier version couldn't send.
 */
function startChangesOfUser() {
  const changedBy = getStoreValue(getUserId);
  if (changedBy === getStoreValue(props.getChangedBy)) return;
  store.dispatch(actions.setPartialFieldsCustom({ changedBy, changedAnswers: takeUnsentAnswers(changedBy) }));
}

/** Returns the loaded answers, except that those changed by the user stay as they are. */
function keepChanges(tourAnswers: TQuizSavedAnswer[]) {
  const changed = getStoreValue(props.getChangedAnswers);
  const names = getStoreValue(props.getQuizAnswersValues);
  return tourAnswers.map((page) => {
    const key = `id${page.quiz_page_id}`;
    if (!changed[key]?.length || !names[key]?.length) return page;
    return {
      ...page,
      values: changed[key].map((answer_id, index) => ({ answer_id, value: names[key]?.[index] ?? '' })),
    };
  });
}

/**
 * Loads the quiz, saves changes that couldn't be sent earlier, and then loads the user's answers. If the account has
 * none, saves the answers that the user gave as a guest. Doesn't do so while the quiz is open, because the quiz saves
 * its answers at the end. If the account's answers fail to load, those in the store stay.
 */
export const loadTourAnswerThunk = (): Thunk<Promise<void>> => (dispatch) =>
  reads.newest(async (isWanted) => {
    quiz.isLoaded = false;
    startChangesOfUser();
    await dispatch(getTourQuizDataThunk());
    try {
      const changed = getStoreValue(props.getChangedAnswers);
      if (changed !== quiz.rejected && Object.keys(changed).length > 0) {
        await saveAnswers(changed);
        // If the service has rejected them, retry at the next start, because the user doesn't know about it.
        quiz.rejected = undefined;
      }
      const tourAnswers = await tourAnswersService(getStoreValue(props.getQuizExternalId));
      if (!isWanted()) return;
      if (quiz.rejected) dispatch(actions.forgetChanges(quiz.rejected));
      if (tourAnswers.length > 0) {
        dispatch(actions.setTourDataCustom({ tourAnswers: keepChanges(tourAnswers) }));
      } else if (!quiz.isOpen && getChosenAnswers().names.length > 0) {
        await saveAnswers(getStoreValue(props.getQuizAnswers));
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

/**
 * Saves these answers. For the other questions, sends none, and the service keeps its own. Resolves to whether the
 * service has accepted the answers.
 */
const saveAnswers = (chosen: ByPage<number[]>) =>
  catchAndReport('sendTourAnswersThunk', false, async () => {
    const answers = getStoreValue(getQuestionIds).map((id) => ({
      quiz_page_id: Number(id),
      values: chosen[`id${id}`] ?? [],
      type: QuizTypes.Question,
    }));
    quiz.rejected = undefined;
    try {
      await quizService({ quiz_id: getStoreValue(props.getQuizId), answers: JSON.stringify(answers) });
    } catch (error) {
      if (isResponse(error)) quiz.rejected = chosen;
      throw error;
    }
    store.dispatch(actions.forgetChanges(chosen));
    return true;
  });

/** Saves the answers that the user has changed. */
export const sendTourAnswersThunk = (): Thunk<Promise<boolean>> => () =>
  saveAnswers(getStoreValue(props.getChangedAnswers));

/** Resolves to whether the answers of the last quiz were saved. */
export const waitForAnswersSave = () => quiz.lastSave;

const reloadDelay = 1000;

/** Called when the quiz opens. Cancels the reload that follows an earlier quiz, as it could replace the new choices. */
export function markQuizOpened() {
  startChangesOfUser();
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
