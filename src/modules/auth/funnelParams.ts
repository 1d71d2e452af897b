import { analyticsStoreChunk } from '@/modules/analytics/analyticsStoreChunk';
import { getStoreValue } from '@/store';
import { authStorage, authStoreChunk } from './authStoreChunk';

/** Returns the user's answers to the quiz as event parameters. */
export function getAuthRtParams() {
  const { quizAnswers, quizQuestions } = getStoreValue(analyticsStoreChunk.props.getMarketing);
  const isQuizComplete = quizAnswers.length === quizQuestions.length && !!quizAnswers[0] && !!quizQuestions[0];
  return {
    have_quiz: isQuizComplete ? 'yes' : 'no',
    'quiz_answer.value': isQuizComplete ? quizAnswers : [],
    'quiz_answer.question': isQuizComplete ? quizQuestions : [],
  };
}

/**
 * Returns the funnel type for events. It's "intentional" if a guest has ever closed the sign-in modal outside the tour.
 * Otherwise, it's "unintentional", and the quiz answers are added.
 */
export const getFunnelTypeParams = () =>
  authStorage.get('isAuthLogsWasSend')
    ? { funnel_type: 'intentional' }
    : { funnel_type: 'unintentional', ...getAuthRtParams() };

/** Returns parameters for the events that report an opened sign-in form or a successful sign-in or sign-up. */
export const getSignInEventParams = () => ({
  ui: 'modal-short',
  ...getFunnelTypeParams(),
  ...(getStoreValue(authStoreChunk.props.getIsModalInTour) && { funnel_source: 'Tour install' }),
});
