import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { getTourQuizDataThunk, loadTourAnswerThunk } from '@/modules/quiz/quizThunks';
import { QuizApiData } from '@/modules/quiz/quizTypes';
import { requestReviewApp, RequestReviewAppSources } from '@/modules/reviewApp/requestReviewApp';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { Thunk } from '@/store';
import { leaveTour } from './leaveTour';

/** Reports tell these numbers. */
export const TourUpdateSteps = { FIRST_STEP: 0, LAST_STEP: 5 } as const;

const report = (title: string, params?: object) =>
  reportEvent(title, { ...params, funnel_source: 'digital_books_quiz' });

export const reportTourUpdateStep = (value: 'start' | 'review') =>
  report(AnalyticsEvents.TOUR_UPDATE_STEP_VIEW, { value });

export function reportAnnouncementStart() {
  report(AnalyticsEvents.TOUR_UPDATE_START, { value: TourUpdateSteps.FIRST_STEP });
  reportTourUpdateStep('start');
}

/** While it shows, the announcement has its own quiz in place of the user's. */
export const loadAnnouncementQuiz = (): Thunk => (dispatch) => {
  dispatch(quizStoreChunk.actions.resetState());
  void dispatch(getTourQuizDataThunk({ quizId: QuizApiData.tourUpdateQuiz }));
};

const end = (): Thunk => (dispatch) => {
  report(AnalyticsEvents.TOUR_UPDATE_END);
  dispatch(quizStoreChunk.actions.resetState());
  void dispatch(loadTourAnswerThunk());
};

/** The announcement counts as seen, so the start screen sends the user on to the app. */
export const closeAnnouncement = (): Thunk => (dispatch) => {
  dispatch(end());
  NavigationService.navigate(Screen.start);
};

/** There is nothing to announce. The start screen would only send the user here again. */
export const skipAnnouncement = (): Thunk => (dispatch) => {
  dispatch(end());
  leaveTour();
};

export const rateAppAndClose = (): Thunk => (dispatch) => {
  const step = { value: TourUpdateSteps.LAST_STEP };
  report(AnalyticsEvents.TOUR_UPDATE_RATING_CLICK, step);
  requestReviewApp(RequestReviewAppSources.TOUR_UPDATE, () => report(AnalyticsEvents.TOUR_UPDATE_RATING, step));
  dispatch(closeAnnouncement());
};
