import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { getTourQuizDataThunk, loadTourAnswerThunk } from '@/modules/quiz/quizThunks';
import { QuizApiData } from '@/modules/quiz/quizTypes';
import { requestReviewApp, RequestReviewAppSources } from '@/modules/reviewApp/requestReviewApp';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { store } from '@/store';
import { leaveTour } from './leaveTour';

/** Numbers of the announcement's steps, which analytics events also use. */
export const TourUpdateSteps = { FIRST_STEP: 0, LAST_STEP: 5 } as const;

const reportTourEvent = (title: string, params?: object) =>
  reportEvent(title, { ...params, funnel_source: 'digital_books_quiz' });

export const reportTourUpdateStep = (value: 'start' | 'review') =>
  reportTourEvent(AnalyticsEvents.TOUR_UPDATE_STEP_VIEW, { value });

export function reportAnnouncementStart() {
  reportTourEvent(AnalyticsEvents.TOUR_UPDATE_START, { value: TourUpdateSteps.FIRST_STEP });
  reportTourUpdateStep('start');
}

/** Replaces the user's quiz with that of the announcement until the announcement ends. */
export function loadAnnouncementQuiz() {
  store.dispatch(quizStoreChunk.actions.resetState());
  void store.dispatch(getTourQuizDataThunk({ quizId: QuizApiData.tourUpdateQuiz }));
}

function endAnnouncement() {
  reportTourEvent(AnalyticsEvents.TOUR_UPDATE_END);
  store.dispatch(quizStoreChunk.actions.resetState());
  void store.dispatch(loadTourAnswerThunk());
}

/** Ends the announcement and opens the start screen, which continues to the app now that the user has seen it. */
export function closeAnnouncement() {
  endAnnouncement();
  NavigationService.navigate(Screen.start);
}

/**
 * Ends an announcement that has no news for the user. Opens the app directly, because the start screen would show the
 * announcement again.
 */
export function skipAnnouncement() {
  endAnnouncement();
  leaveTour();
}

export function rateAppAndClose() {
  const params = { value: TourUpdateSteps.LAST_STEP };
  reportTourEvent(AnalyticsEvents.TOUR_UPDATE_RATING_CLICK, params);
  requestReviewApp(RequestReviewAppSources.TOUR_UPDATE, () =>
    reportTourEvent(AnalyticsEvents.TOUR_UPDATE_RATING, params),
  );
  closeAnnouncement();
}
