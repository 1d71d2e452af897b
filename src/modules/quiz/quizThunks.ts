import { handleError } from '@/api';
import { sendMessage } from '@/reporting';
import { getStoreValue, type Thunk } from '@/store';
import { quizDataService, tourAnswersService } from './quizServices';
import { quizStoreChunk } from './quizStoreChunk';
import { defaultQuizId } from './quizTypes';

const { setIsLoadingQuiz, setTourQuiz, setTourDataCustom, resetState } = quizStoreChunk.actions;

export const getTourQuizDataThunk =
  ({ quizId = defaultQuizId }: { quizId?: number } = {}): Thunk<Promise<void>> =>
  async (dispatch) => {
    dispatch(setIsLoadingQuiz(true));
    try {
      dispatch(setTourQuiz((await quizDataService(quizId)) ?? {}));
    } catch (error) {
      sendMessage('getTourQuizDataThunk', error);
    } finally {
      dispatch(setIsLoadingQuiz(false));
    }
  };

/** Brings the quiz, then what the user has answered. */
export const loadTourAnswerThunk = (): Thunk<Promise<void>> => async (dispatch) => {
  await dispatch(getTourQuizDataThunk());
  try {
    const tourAnswers = await tourAnswersService(getStoreValue(quizStoreChunk.props.getQuizExternalId));
    dispatch(setTourDataCustom({ tourAnswers }));
  } catch (error) {
    dispatch(resetState());
    handleError(error);
  }
};
