/*
 * Posts the survey answer as a questionnaire and opens the confirmation only once the request has
 * succeeded. After a failure nothing is dispatched.
 */
import { apiEndpoints, legacyApi } from '@/api';
import { succeeds } from '@/core';
import { changeFeedbackConfirmModalStatus } from '@/legacy/feedback';
import type { Thunk } from '@/store';

function postNetPromoterScore(level_satisfaction: number, description: string) {
  // The answer is a JSON string inside the payload, such as
  // {"level_satisfaction":7,"description":"More etudes"}. The parameter's spelling matters, since
  // it becomes the key.
  const payload = { questionnaire: 'CustomerSatisfaction', data: JSON.stringify({ level_satisfaction, description }) };
  return legacyApi.post({ url: apiEndpoints.questionnaireEndpoint, payload, needs: [] });
}

/** Sends the user's answer to the survey. If that works, shows a thank-you message. */
export const postNetPromoterScoreFeedback =
  (satisfactionLevel: number, text: string): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (await succeeds(postNetPromoterScore(satisfactionLevel, text))) dispatch(changeFeedbackConfirmModalStatus(true));
  };
