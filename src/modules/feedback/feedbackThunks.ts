/*
 * Posts a survey answer and lets the outcome of that request alone decide whether the confirmation
 * modal's status is set in the store.
 */
import { apiEndpoints, baseResponse, readReply } from '@/api';
import { succeeds } from '@/core';
import { changeFeedbackConfirmModalStatus } from '@/legacy/feedback';
import type { Thunk } from '@/store';

async function postNetPromoterScore(level_satisfaction: number, description: string) {
  // Score and text travel together as one JSON string in the `data` field, not as separate form
  // fields.
  const data = JSON.stringify({ level_satisfaction, description });
  const fields = { questionnaire: 'CustomerSatisfaction', data };
  return readReply<object>(await baseResponse(apiEndpoints.questionnaireEndpoint, fields, 'post'), []);
}

/** Sends the user's answer to the survey. If that works, shows a thank-you message. */
export const postNetPromoterScoreFeedback =
  (score: number, text: string): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (await succeeds(postNetPromoterScore(score, text))) dispatch(changeFeedbackConfirmModalStatus(true));
  };
