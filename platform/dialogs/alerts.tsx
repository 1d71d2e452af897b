/*
 * Shows alerts from code and reports which button answered them. `BaseAlert` and `Alert` both
 * render `AlertDialog` through `openDialog`, whose promise resolves to the first answer; the
 * caller's callback runs from that promise. They differ in what a dismissal means: `BaseAlert`
 * turns it into its cancel button, while `Alert` runs `onDismiss`. Open `BaseAlert` alerts also
 * share a list of dismiss functions, oldest first, which other dialogs can join through
 * `registerDismissibleAlert`.
 */
import { useId, useState } from 'react';
import type { AlertButton, AlertOptions } from 'react-native';
import { createRecordedMethod, createRecordedInterface } from '../deviceHooks';
import { getDeviceText } from '../texts';
import { Dialog, openDialog } from './dialog';

export type AlertButtonStyle = 'default' | 'cancel' | 'destructive';

export interface BaseAlertButton {
  /**
   * Passed to the callback and used as the React key, so it must be unique within an alert.
   */
  id: string;
  text: string;
  style?: AlertButtonStyle;
}

interface BaseAlertField {
  /**
   * The key under which the field's text is reported. It also labels the input if there is no
   * placeholder.
   */
  id: string;
  placeholder?: string;
  text?: string;
  secureTextEntry?: boolean;
}

export interface BaseAlertArguments {
  type: 'default' | 'prompt';
  title?: string;
  message?: string;
  theme?: string;
  buttons: BaseAlertButton[];
  /** Text fields. They are only shown if the type is "prompt". */
  fields?: BaseAlertField[];
}

type Values = Record<string, string>;

interface AlertDialogProps extends Omit<BaseAlertArguments, 'type'> {
  onPress: (id: string, values: Values) => void;
  onBack?: () => void;
}

function AlertDialog({ title, message, theme, buttons, fields = [], onPress, onBack }: AlertDialogProps) {
  // Runs on the first render only. For example, the fields `{ id: 'name', text: 'A' }` and `{ id:
  // 'note' }` give `{ name: 'A', note: '' }`. The empty string keeps an input controlled from the
  // start.
  const [values, setValues] = useState<Values>(() => Object.fromEntries(fields.map(({ id, text = '' }) => [id, text])));
  const messageId = useId();
  return (
    <Dialog
      kind="alert"
      role="alertdialog"
      label={title || message}
      describedBy={messageId}
      theme={theme}
      onBack={onBack}
    >
      {title && <h2>{title}</h2>}
      {message && <p id={messageId}>{message}</p>}
      {fields.map(({ id, placeholder, secureTextEntry }) => (
        <input
          key={id}
          type={secureTextEntry ? 'password' : 'text'}
          aria-label={placeholder ?? id}
          placeholder={placeholder}
          value={values[id]}
          onChange={(event) => setValues({ ...values, [id]: event.target.value })}
        />
      ))}
      <div className={buttons.length > 2 ? 'device-buttons device-stacked' : 'device-buttons'}>
        {buttons.map(({ id, text, style = 'default' }) => (
          <button
            key={id}
            type="button"
            data-style={style}
            data-testid={`device-alert-${id}`}
            onClick={() => onPress(id, values)}
          >
            {text}
          </button>
        ))}
      </div>
    </Dialog>
  );
}

/** Functions that dismiss the open alerts. The last one dismisses the top alert. */
const dismissCallbacks: (() => void)[] = [];

/** Lets `dismissTopPresented` dismiss an alert until it is answered. */
export function registerDismissibleAlert(dismiss: () => void, resultPromise: Promise<unknown>) {
  dismissCallbacks.push(dismiss);
  // Alerts can be answered in any order, so the entry is looked up and not just popped: if b is
  // answered in [a, b, c], [a, c] remains. The lookup goes by identity, so each alert needs a
  // function of its own.
  void resultPromise.then(() => dismissCallbacks.splice(dismissCallbacks.indexOf(dismiss), 1));
}

export const BaseAlert = createRecordedInterface('BaseAlert', {
  /**
   * Calls back once with the id of the pressed button. Dismissing the alert counts as pressing the button with the
   * style "cancel". Without such a button, the alert can't be dismissed.
   */
  alertWithArgs({ type, fields, ...args }: BaseAlertArguments, callback: (id: string, values?: Values) => void) {
    const isPrompt = type === 'prompt';
    const cancelButton = args.buttons.find(({ style }) => style === 'cancel');
    // Stays in place if there is no cancel button. The alert is registered all the same, so while
    // it's on top, `dismissTopPresented` does nothing and doesn't reach an alert below it.
    let dismiss = () => {};
    const resultPromise = openDialog<{ id: string; values: Values }>((close) => {
      // `openDialog` calls this function before it returns, so `dismiss` is already the final one
      // when it's registered below. A dismissed prompt reports no typed texts, only `{}`.
      if (cancelButton) dismiss = () => close({ id: cancelButton.id, values: {} });
      return (
        <AlertDialog
          {...args}
          fields={isPrompt ? fields : undefined}
          onBack={dismiss}
          onPress={(id, values) => close({ id, values })}
        />
      );
    });
    registerDismissibleAlert(dismiss, resultPromise);
    void resultPromise.then(({ id, values }) => {
      if (isPrompt) callback(id, values);
      else callback(id);
    });
  },
  /** Dismisses the top alert, which may also be a `BottomSheetAlert`. */
  dismissTopPresented: () => dismissCallbacks.at(-1)?.(),
});

/** React Native's own alert. Only its buttons close it, unless it is `cancelable`. */
export const Alert = {
  alert: createRecordedMethod(
    'Alert.alert',
    (title: string, message?: string, customButtons: AlertButton[] = [], options: AlertOptions = {}) => {
      // The empty button gets the OK text and no style below. Its id "0" finds nothing in
      // `customButtons`, so pressing it just closes the alert.
      const buttons = customButtons.length ? customButtons : [{}];
      // The answer is itself a function: the pressed button's handler or `onDismiss`. It's called
      // once the promise has resolved, when the dialog has already been told to close, so a
      // handler can open another alert.
      void openDialog<(() => void) | undefined>((close) => (
        <AlertDialog
          title={title}
          message={message}
          buttons={buttons.map(({ text = getDeviceText('device.ok'), style }, index) => ({
            id: String(index),
            text,
            style,
          }))}
          onPress={(id) => close(() => customButtons[Number(id)]?.onPress?.())}
          onBack={options.cancelable ? () => close(options.onDismiss) : undefined}
        />
      )).then((callback) => callback?.());
    },
  ),
};
