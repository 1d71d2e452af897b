import { createReadTracker, handleError } from '@/api';
import { succeeds } from '@/core';
import { tourFunnelParams } from '@/modules/analytics/getRtParamsBySource';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { createStateOutsideStore, getStoreValue, store, type Thunk } from '@/store';
import { getSelectedAnswers, toQuizEventParams } from './quizHelpers';
import { quizDataService, quizService, tourAnswersService } from './quizServices';
import { getQuestionIds, quizStoreChunk } from './quizStoreChunk';
import { defaultQuizId, QuizTypes, type TQuizSavedAnswer } from './quizTypes';

const { actions, props } = quizStoreChunk;

const readTracker = createReadTracker();
const quiz = createStateOutsideStore('user', () => ({
  lastSave: Promise.resolve(true),
  isOpen: false,
}));

async function loadQuiz(quizId: number) {
  store.dispatch(actions.setTourQuiz((await quizDataService(quizId)) ?? {}));
}

export const getTourQuizDataThunk =
  ({ quizId = defaultQuizId }: { quizId?: number } = {}): Thunk<Promise<void>> =>
  async (dispatch) => {
    dispatch(actions.setIsLoadingQuiz(true));
    await succeeds(loadQuiz(quizId), 'getTourQuizDataThunk');
    dispatch(actions.setIsLoadingQuiz(false));
  };

/**
 * Makes the current user the owner of the unsaved changes. Drops those of a guest who has signed in, because they would
 * replace the account's answers.
 */
function claimChanges({ includeGuestChanges = false } = {}) {
  const userId = getStoreValue(getUserId);
  // Usually, there's nothing to store. The device may have no room left.
  if (userId === getStoreValue(props.getChangedBy)) return;
  const changedAnswers = includeGuestChanges ? getStoreValue(props.getChangedAnswers) : {};
  store.dispatch(actions.setPartialFieldsCustom({ changedBy: userId, changedAnswers }));
}

/** Returns the loaded answers, except that selected answers stay if the service hasn't accepted them yet. */
function mergeChanges(tourAnswers: TQuizSavedAnswer[]) {
  const changedAnswers = getStoreValue(props.getChangedAnswers);
  const [idsByPage, textsByPage] = [getStoreValue(props.getQuizAnswers), getStoreValue(props.getQuizAnswersValues)];
  return tourAnswers.map((page) => {
    const pageKey = `id${page.quiz_page_id}`;
    const selectedIds = idsByPage[pageKey] ?? [];
    const isUnsaved = selectedIds.join() === changedAnswers[pageKey]?.join();
    // While the quiz is open, the user may have deselected their only answer to select another.
    if (!isUnsaved || (selectedIds.length === 0 && !quiz.isOpen)) return page;
    return {
      ...page,
      values: selectedIds.map((answer_id, index) => ({ answer_id, value: textsByPage[pageKey]?.[index] ?? '' })),
    };
  });
}

/**
 * Loads the quiz, saves changes that couldn't be saved earlier, and then loads the user's answers. If the account has
 * none, saves the answers that the user gave as a guest. Doesn't do so while the quiz is open, because the quiz saves
 * its answers at the end. If the account's answers fail to load, those in the store stay.
 */
export const loadTourAnswerThunk = (): Thunk<Promise<void>> => (dispatch) =>
  readTracker.runLatest(async (isCurrent) => {
    claimChanges();
    dispatch(actions.setIsLoadingQuiz(true));
    const isQuizLoaded = await succeeds(loadQuiz(defaultQuizId), 'getTourQuizDataThunk');
    if (!isCurrent()) return;
    // Without a connection, the user can change the answers on the device. Otherwise, the quiz stays hidden until the
    // account's answers have loaded, because another device may have changed them.
    if (!isQuizLoaded) dispatch(actions.setIsLoadingQuiz(false));
    try {
      await dispatch(sendTourAnswersThunk());
      const tourAnswers = await tourAnswersService(getStoreValue(props.getQuizExternalId));
      if (!isCurrent()) return;
      if (tourAnswers.length > 0) {
        dispatch(actions.setTourDataCustom({ tourAnswers: mergeChanges(tourAnswers) }));
      } else if (!quiz.isOpen && getSelectedAnswers().names.length > 0) {
        dispatch(actions.setChangedAnswers(getStoreValue(props.getQuizAnswers)));
        await dispatch(sendTourAnswersThunk());
      }
    } catch (error) {
      handleError(error);
    } finally {
      if (isCurrent()) dispatch(actions.setIsLoadingQuiz(false));
    }
  });

/** Saves and loads the answers again. Does nothing while the quiz is open, because the loader would hide it. */
export function reloadAnswers() {
  if (!quiz.isOpen) void store.dispatch(loadTourAnswerThunk());
}

async function saveAnswers() {
  claimChanges();
  const changedAnswers = getStoreValue(props.getChangedAnswers);
  const answers = getStoreValue(getQuestionIds).map((id) => ({
    quiz_page_id: Number(id),
    values: changedAnswers[`id${id}`] ?? [],
    type: QuizTypes.Question,
  }));
  if (answers.every(({ values }) => values.length === 0)) return;
  await quizService({ quiz_id: getStoreValue(props.getQuizId), answers: JSON.stringify(answers) });
  const savedIdsByPage = Object.fromEntries(answers.map(({ quiz_page_id, values }) => [`id${quiz_page_id}`, values]));
  store.dispatch(actions.forgetChanges(savedIdsByPage));
}

/**
 * Saves the answers that the user has changed. For the other questions, sends none, and the service keeps its own.
 * Waits for the previous save, so that older answers can't arrive last. Resolves to whether the save succeeds.
 */
export const sendTourAnswersThunk = (): Thunk<Promise<boolean>> => () =>
  (quiz.lastSave = quiz.lastSave.then(() => succeeds(saveAnswers(), 'sendTourAnswersThunk')));

/** Resolves to whether the last save succeeds. */
export const waitForAnswersSave = () => quiz.lastSave;

const reloadDelay = 1000;

/** Called when the quiz opens. Cancels the reload that follows an earlier quiz, as its loader would hide this one. */
export function markQuizOpened() {
  // If a guest signs in during the first tour, the quiz still shows their choices.
  claimChanges({ includeGuestChanges: true });
  quiz.isOpen = true;
}

export const endQuizThunk = (): Thunk<Promise<void>> => async (dispatch) => {
  quiz.isOpen = false;
  try {
    const { names, questions } = getSelectedAnswers();
    reportEvent(AnalyticsEvents.TOUR_QUIZ_END, {
      value: Object.values(getStoreValue(props.getQuizAnalyticsQuestions)).at(-1),
      ui: Object.values(getStoreValue(props.getQuizAnalyticsUi)).at(-1),
      ...(questions.every(Boolean) ? toQuizEventParams(names, questions) : toQuizEventParams()),
      ...tourFunnelParams,
    });
    if (!getStoreValue(props.getIsNeedToUpdateAnswers)) return;

    dispatch(actions.setPartialFieldsCustom({ quizAnswersNames: names, quizQuestions: questions }));
    // A reload would retry a failed save at once. Leave that to the next save, reconnect or start.
    if (!(await dispatch(sendTourAnswersThunk()))) return;
    setTimeout(reloadAnswers, reloadDelay);
  } catch (error) {
    handleError(error);
  }
};
