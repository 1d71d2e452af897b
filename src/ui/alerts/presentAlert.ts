import { translate, type TranslationKey } from '@/locale';
import { onUserLeave } from '@/store';
import { alert } from './alert';
import { sheetAlert } from './sheetAlert';

export interface AlertButton {
  /** The answer when this button is pressed. */
  id: string;
  style?: 'default' | 'cancel' | 'destructive';
  /** A translation key; wins over `rawText`. */
  text?: TranslationKey;
  rawText?: string;
}

export interface SheetAlertButton extends AlertButton {
  /** A picture's address, such as one of the registries'. */
  icon?: string;
}

export interface AlertRequest<Button = AlertButton> {
  /** Translation keys win over the raw texts. */
  title?: TranslationKey;
  rawTitle?: string;
  message?: TranslationKey;
  rawMessage?: string;
  buttons?: Button[];
  /** Adds a cancel button, id "cancel", unless there is one. An alert without buttons gets it too. */
  cancelable?: boolean;
  theme?: string;
}

/** For an alert that only tells something. */
export const okay: AlertButton = { id: 'ok', text: 'actions.okay' };

/** Leaves what the phone asks just now: it lies above all of the app, and whoever was asked is no longer there. */
export const dismissAlert = () => alert.dismissTopPresented();
// Another tab may sign somebody else in.
onUserLeave(dismissAlert);

/** Answers the pressed button's id; for an alert left by the back key or a tap outside, the cancel button's. */
export const presentAlert = async (request: AlertRequest): Promise<string> => alert.alert(readyTexts(request));

/** The same question as a sheet from below. Answers nothing when the user leaves it without a choice. */
export async function presentBottomSheetAlert(request: AlertRequest<SheetAlertButton>): Promise<string | undefined> {
  const { title, message, theme, buttons } = readyTexts(request);
  return sheetAlert.show({
    theme,
    ...(title && { title: { text: title } }),
    ...(message && { message: { text: message } }),
    buttons: buttons.map(({ icon, ...button }) => ({ ...button, ...(icon && { icon: { type: 'asset', icon } }) })),
  });
}

function readyTexts({ buttons = [], cancelable, theme = 'light', ...texts }: AlertRequest<SheetAlertButton>) {
  const needsCancel = (cancelable || !buttons.length) && !buttons.some(({ style }) => style === 'cancel');
  const cancel: SheetAlertButton = { id: 'cancel', style: 'cancel', text: 'score_action_sheet.cancel_button' };
  return {
    title: texts.title ? translate(texts.title) : texts.rawTitle,
    message: texts.message ? translate(texts.message) : texts.rawMessage,
    theme,
    buttons: (needsCancel ? [...buttons, cancel] : buttons).map(({ text, rawText, ...button }) => ({
      ...button,
      text: text ? translate(text) : (rawText ?? 'unset'),
    })),
  };
}
