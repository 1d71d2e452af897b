import { createReads, handleError } from '@/api';
import { tourFunnel } from '@/modules/analytics/getRtParamsBySource';
import { AnalyticsEvents, orReport, reportEvent, sendMessage } from '@/reporting';
import { createModuleState, getStoreValue, type Thunk } from '@/store';
import { getChosenAnswers, toAnswerParams } from './quizHelpers';
import { quizDataService, tourAnswersService } from './quizServices';
import { getQuestionIds, quizStoreChunk } from './quizStoreChunk';
import { type ByPage, defaultQuizId, QuizTypes, type TQuizSavedAnswer } from './quizTypes';
import { saveAnswers, saveUnsentAnswers } from './unsentAnswers';

const { actions, props } = quizStoreChunk;

const reads = createReads();
const quiz = createModuleState('user', () => ({
  lastSave: Promise.resolve(true),
  openings: 0,
  isOpen: false,
  /** The user's answers have come since the start. */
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

/** What the user has chosen since the answers were asked for counts. */
function keepChoices(tourAnswers: TQuizSavedAnswer[], before: ByPage<number[]>) {
  const [ids, names] = [getStoreValue(props.getQuizAnswers), getStoreValue(props.getQuizAnswersValues)];
  return tourAnswers.map((page) => {
    const key = `id${page.quiz_page_id}`;
    const chosen = ids[key];
    if (!chosen?.length || chosen === before[key]) return page;
    return { ...page, values: chosen.map((answer_id, index) => ({ answer_id, value: names[key]?.[index] ?? '' })) };
  });
}

/**
 * Brings the quiz, then what the user has answered. An account that has no answers gets those that its owner has given
 * as a guest; an open quiz saves its own. When that fails, what is known stays.
 */
export const loadTourAnswerThunk = (): Thunk<Promise<void>> => (dispatch) =>
  reads.newest(async (isWanted) => {
    quiz.isLoaded = false;
    const before = getStoreValue(props.getQuizAnswers);
    await dispatch(getTourQuizDataThunk());
    try {
      await saveUnsentAnswers();
      const tourAnswers = await tourAnswersService(getStoreValue(props.getQuizExternalId));
      if (!isWanted()) return;
      if (tourAnswers.length > 0)
        dispatch(actions.setTourDataCustom({ tourAnswers: keepChoices(tourAnswers, before) }));
      else if (!quiz.isOpen && getChosenAnswers().names.length > 0) await dispatch(sendTourAnswersThunk());
      quiz.isLoaded = true;
    } catch (error) {
      handleError(error);
    }
  });

/** Once the network is back. A quiz that is open keeps what is chosen in it. */
export const loadMissingAnswers = (): Thunk => (dispatch) => {
  if (!quiz.isLoaded && !quiz.isOpen) void dispatch(loadTourAnswerThunk());
};

/** Tells whether the service has taken the answers. It forgets those to questions that aren't sent, so all are. */
export const sendTourAnswersThunk = (): Thunk<Promise<boolean>> => (_, getState) => {
  const chosen = props.getQuizAnswers(getState());
  const answers = getQuestionIds(getState()).map((id) => ({
    quiz_page_id: Number(id),
    values: chosen[`id${id}`] ?? [],
    type: QuizTypes.Question,
  }));
  return orReport('sendTourAnswersThunk', false, async () => {
    await saveAnswers({ quiz_id: props.getQuizId(getState()), answers: JSON.stringify(answers) });
    return true;
  });
};

/** Whether the service has taken the answers of the last quiz, once it has said. */
export const areAnswersSaved = () => quiz.lastSave;

const reloadDelay = 1000;

/** A quiz that is opened again keeps what is chosen in it: the answers are reloaded after its own end. */
export function beginQuiz() {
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
      ...(questions.every(Boolean) ? toAnswerParams(names, questions) : toAnswerParams()),
      ...tourFunnel,
    });
    if (!getStoreValue(props.getIsNeedToUpdateAnswers)) return;

    dispatch(actions.setPartialFieldsCustom({ quizAnswersNames: names, quizQuestions: questions }));
    // Whoever has left the quiz out may have answered it elsewhere.
    quiz.lastSave = names.length > 0 ? dispatch(sendTourAnswersThunk()) : Promise.resolve(true);
    await quiz.lastSave;
    setTimeout(() => opening === quiz.openings && void dispatch(loadTourAnswerThunk()), reloadDelay);
  } catch (error) {
    handleError(error);
  }
};
