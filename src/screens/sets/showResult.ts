import { translate } from '@/locale';
import { presentBottomSheetAlert, showAlertNotification } from '@/ui';

/** Confirms a change in a bottom sheet. Resolves to true if the user has pressed its button. */
export async function showSetSuccessSheet(message: string) {
  const buttonId = await presentBottomSheetAlert({
    title: 'sets.done',
    rawMessage: message,
    buttons: [{ id: 'done', style: 'default', text: 'sets.done' }],
  });
  return buttonId === 'done';
}

/** Shows a toast about a failed change. It's at the top, so that the button to try again stays visible. */
export const showSetFailure = (text?: string) =>
  showAlertNotification({ title: translate('alerts.something_went_wrong'), text, position: 'top' });
