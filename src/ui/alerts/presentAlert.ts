import { translate, type TranslationKey } from '@/locale';
import { onUserLeave } from '@/store';
import { alert } from './alert';
import { sheetAlert } from './sheetAlert';

export interface AlertButton {
  /** The result of the alert if this button is pressed. */
  id: string;
  style?: 'default' | 'cancel' | 'destructive';
  /** Key of a translated text. Overrides `rawText`. */
  text?: TranslationKey;
  rawText?: string;
}

export interface SheetAlertButton extends AlertButton {
  /** URI of a picture, such as `images.logout.uri`. */
  icon?: string;
}

export interface AlertRequest<Button = AlertButton> {
  /** Key of a translated text. Overrides `rawTitle`. */
  title?: TranslationKey;
  rawTitle?: string;
  /** Key of a translated text. Overrides `rawMessage`. */
  message?: TranslationKey;
  rawMessage?: string;
  buttons?: Button[];
  /** Whether to add a cancel button with the id "cancel" if there is none. Alerts without buttons always get it. */
  cancelable?: boolean;
  theme?: string;
}

/** The button of an alert that offers no choice. */
export const okay: AlertButton = { id: 'ok', text: 'actions.okay' };

/** Cancels the open alert if possible. Use this when the user is signed out, because alerts stay on top of the app. */
export const dismissAlert = () => alert.dismissTopPresented();
// Another tab can also sign the user out while an alert is open here.
onUserLeave(dismissAlert);

/** Shows an alert. Resolves to the id of the pressed button, or to that of the cancel button if it's dismissed. */
export const presentAlert = async (request: AlertRequest): Promise<string> => alert.alert(getAlertOptions(request));

interface Question extends Omit<AlertRequest, 'buttons' | 'cancelable'> {
  button: AlertButton;
}

/** Shows an alert with a cancel button and `button`. Resolves to true if the user presses `button`. */
export const askToConfirm = async ({ button, ...request }: Question) =>
  (await presentAlert({ ...request, cancelable: true, buttons: [button] })) === button.id;

/** Shows an alert as a bottom sheet. Resolves to the id of the pressed button, or to undefined if it's dismissed. */
export async function presentBottomSheetAlert(request: AlertRequest<SheetAlertButton>): Promise<string | undefined> {
  const { title, message, theme, buttons } = getAlertOptions(request);
  return sheetAlert.show({
    theme,
    ...(title && { title: { text: title } }),
    ...(message && { message: { text: message } }),
    buttons: buttons.map(({ icon, ...button }) => ({ ...button, ...(icon && { icon: { type: 'asset', icon } }) })),
  });
}

function getAlertOptions({ buttons = [], cancelable, theme = 'light', ...texts }: AlertRequest<SheetAlertButton>) {
  const needsCancelButton = (cancelable || !buttons.length) && !buttons.some(({ style }) => style === 'cancel');
  const cancelButton: SheetAlertButton = { id: 'cancel', style: 'cancel', text: 'score_action_sheet.cancel_button' };
  return {
    title: texts.title ? translate(texts.title) : texts.rawTitle,
    message: texts.message ? translate(texts.message) : texts.rawMessage,
    theme,
    buttons: (needsCancelButton ? [...buttons, cancelButton] : buttons).map(({ text, rawText, ...button }) => ({
      ...button,
      text: text ? translate(text) : (rawText ?? 'unset'),
    })),
  };
}
