import { analyticsStoreChunk } from '@/modules/analytics/analyticsStoreChunk';
import { getStoreValue } from '@/store';
import { authStorage, authStoreChunk } from './authStoreChunk';

/** What the user told the quiz before signing up. */
export function getAuthRtParams() {
  const { quizAnswers, quizQuestions } = getStoreValue(analyticsStoreChunk.props.getMarketing);
  const isComplete = quizAnswers.length === quizQuestions.length && !!quizAnswers[0] && !!quizQuestions[0];
  return {
    have_quiz: isComplete ? 'yes' : 'no',
    'quiz_answer.value': isComplete ? quizAnswers : [],
    'quiz_answer.question': isComplete ? quizQuestions : [],
  };
}

/** Until the modal has once been closed, the app asked for the sign-in and not the user. */
export const getFunnelTypeParams = () =>
  authStorage.get('isAuthLogsWasSend')
    ? { funnel_type: 'intentional' }
    : { funnel_type: 'unintentional', ...getAuthRtParams() };

/** With the views of the sign-in steps and their success. */
export const getLandingFunnelParams = () => ({
  ui: 'modal-short',
  ...getFunnelTypeParams(),
  ...(getStoreValue(authStoreChunk.props.getIsModalInTour) && { funnel_source: 'Tour install' }),
});
