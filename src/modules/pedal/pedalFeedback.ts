/*
 * Posts feedback to the service and shows an alert for success or failure; a failed request is
 * reported, not thrown to the caller.
 */
import { apiEndpoints, getApi, getResponseMessage } from '@/api';
import { translate } from '@/locale';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { checkConnectionSafely } from '@/system';
import { showAlertNotification } from '@/ui';

type Feedback = { message: string; experiment_id: number };

const feedbackService = (payload: Feedback, key?: string) =>
  getApi().post({ url: apiEndpoints.userFeedbackEndpoint, payload, key, needs: [] });

/** Sends feedback and shows the user the result. `callback` is only called on success. */
export const sendFeedbackThunk =
  ({
    feedbackData,
    key,
    callback,
  }: {
    feedbackData: Feedback;
    key?: string;
    callback: () => void;
  }): Thunk<Promise<void>> =>
  async () => {
    if (!(await checkConnectionSafely())) return;
    try {
      await feedbackService(feedbackData, key);
    } catch (error) {
      sendMessage('sendFeedbackThunk', error);
      // An empty or missing reason in the response falls back to the translated text.
      const reason = await getResponseMessage(error);
      return showAlertNotification({ title: reason || translate('alertNotifications.tooManyRequests') });
    }
    // Runs outside the `try`, so an error thrown by `callback` isn't reported as a failed request.
    callback();
    showAlertNotification({ title: 'Thanks for your feedback!' });
  };
