import { getApi, isResponse, readErrorBody } from '@/api';
import { changeAlertNotification } from '@/legacy/notifications';
import { translate } from '@/locale';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { checkConnectionSafely } from '@/system';

type Feedback = { message: string; experiment_id: number };

const feedbackService = (payload: Feedback) => getApi().post({ url: '/user/feedback', payload, needs: [] });

const toastTime = 3000;

const tell = (title: string) => changeAlertNotification(title, undefined, undefined, null, toastTime);

/** Tells the user how it went; `callback` hears of a success only. */
export const sendFeedbackThunk =
  ({ feedbackData, callback }: { feedbackData: Feedback; callback: () => void }): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (!checkConnectionSafely()) return;
    try {
      await feedbackService(feedbackData);
    } catch (error) {
      sendMessage('sendFeedbackThunk', error);
      const reason = isResponse(error) ? (await readErrorBody(error))?.message : undefined;
      return void dispatch(tell(reason || translate('alertNotifications.tooManyRequests')));
    }
    callback();
    dispatch(tell('Thanks for your feedback!'));
  };
