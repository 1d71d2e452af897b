import { translate } from '@/locale';
import { presentBottomSheetAlert, showAlertNotification } from '@/ui';

/** Tells of a change that the service took. Answers whether the user pressed its button. */
export async function showSetSuccess(message: string) {
  const answer = await presentBottomSheetAlert({
    title: 'sets.done',
    rawMessage: message,
    buttons: [{ id: 'done', style: 'default', text: 'sets.done' }],
  });
  return answer === 'done';
}

/** Tells of a change that the service didn't take. All is as it was; the button to try again stays in sight. */
export const showSetFailure = (text?: string) =>
  showAlertNotification({ title: translate('alerts.something_went_wrong'), text, position: 'top' });
