/*
 * Turns the callbacks of the platform's `BaseAlert` into promises, for plain alerts and for
 * prompts with text fields. Both build their arguments with `getCommonArguments`, which leaves out
 * a missing message and never passes an empty list of buttons. A promise resolves only when the
 * platform calls back, so code that awaits it waits until then.
 */
import { BaseAlert, type BaseAlertArguments } from '@platform';

type AlertOptions = Pick<BaseAlertArguments, 'title' | 'message' | 'theme'> & {
  buttons?: BaseAlertArguments['buttons'];
};
type PromptOptions = AlertOptions & Pick<BaseAlertArguments, 'fields'>;

const defaultButtons: BaseAlertArguments['buttons'] = [{ text: 'Ok', style: 'default', id: 'ok' }];

/**
 * Copies just these three properties of each button, so others that a caller's button may carry,
 * such as an icon, don't reach the platform.
 */
const getCommonArguments = ({ message, theme, buttons }: AlertOptions) => ({
  ...(message && { message }),
  theme,
  buttons: buttons?.length ? buttons.map(({ text, style, id }) => ({ text, style, id })) : defaultButtons,
});

/** Shows the phone's own alerts. Resolves to the id of the pressed button. `prompt` also returns the entered texts. */
export const alert = {
  alert: (options: AlertOptions) =>
    new Promise<string>((resolve) => {
      BaseAlert.alertWithArgs({ ...getCommonArguments(options), type: 'default', title: options.title ?? '' }, resolve);
    }),

  prompt: (options: PromptOptions) =>
    new Promise<{ id: string; values?: Record<string, string> }>((resolve) => {
      // Without a title, the property is left out altogether, whereas `alert` passes an empty one.
      const { title, fields } = options;
      BaseAlert.alertWithArgs(
        { ...getCommonArguments(options), type: 'prompt', ...(title && { title }), fields },
        (id, values) => resolve({ id, values }),
      );
    }),

  dismissTopPresented: () => BaseAlert.dismissTopPresented(),
};
