import { apiEndpoints, baseResponse, getResponseJSON } from '@/api';
import { changeFeedbackConfirmModalStatus } from '@/legacy/feedback';
import type { Thunk } from '@/store';

/** What the service says to the answer; nothing when it hasn't taken it. */
async function postNetPromoterScore(level_satisfaction: number, description: string) {
  const data = JSON.stringify({ level_satisfaction, description });
  const response = await baseResponse(
    apiEndpoints.questionnaireEndpoint,
    { questionnaire: 'CustomerSatisfaction', data },
    'post',
  );
  return response?.ok ? getResponseJSON(response) : undefined;
}

/** Sends the survey's answer, and thanks for it once it has arrived. */
export const postNetPromoterScoreFeedback =
  (score: number, text: string): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (await postNetPromoterScore(score, text)) dispatch(changeFeedbackConfirmModalStatus(true));
  };
