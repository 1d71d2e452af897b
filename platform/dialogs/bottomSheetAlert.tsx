/*
 * Shows a list of buttons in a sheet at the bottom and reports the choice as a number. `show`
 * opens a `Dialog` through `openDialog`, and a pressed button, the back button or a tap outside
 * all resolve the same promise, which then runs the callback. The sheet joins the list of open
 * alerts in `alerts.tsx`, so `BaseAlert.dismissTopPresented` closes it too.
 */
import type { CSSProperties } from 'react';
import { Image } from 'react-native';
import { createRecordedInterface } from '../deviceHooks';
import { getDeviceText } from '../texts';
import { type AlertButtonStyle, registerDismissibleAlert } from './alerts';
import { Dialog, openDialog } from './dialog';

interface SheetAlertText {
  text: string;
  appearance?: CSSProperties;
}

export interface SheetAlertButton extends SheetAlertText {
  /**
   * Only used for the React key and the test id. The callback gets the position in `buttons`.
   */
  id: string;
  style?: AlertButtonStyle;
  icon?: { type: 'asset' | 'drawable'; icon: string };
}

export interface SheetAlertOptions {
  theme?: string;
  iosTintColor?: string;
  title?: SheetAlertText;
  message?: SheetAlertText;
  buttons: SheetAlertButton[];
}

const iconSize = { width: 24, height: 24 };

export const BottomSheetAlert = createRecordedInterface('BottomSheetAlert', {
  /** Calls back once with the index of the pressed button, or with -1 if the sheet was dismissed. */
  show({ theme, title, message, buttons }: SheetAlertOptions, callback: (index: number) => void) {
    let dismiss = () => {};
    const resultPromise = openDialog<number>((close) => {
      // Unlike in `BaseAlert`, this needs no cancel button. No button can have the index -1, so
      // the caller can tell a dismissal from a choice.
      dismiss = () => close(-1);
      return (
        <Dialog
          kind="sheet-alert"
          label={title?.text ?? message?.text ?? getDeviceText('device.choose')}
          shape="sheet"
          theme={theme}
          onBack={dismiss}
        >
          {title && <h2 style={title.appearance}>{title.text}</h2>}
          {message && <p style={message.appearance}>{message.text}</p>}
          <div role="group" className="device-rows">
            {buttons.map(({ id, text, style = 'default', icon, appearance }, index) => (
              <button
                key={id}
                type="button"
                data-style={style}
                data-testid={`device-sheet-alert-${id}`}
                style={appearance}
                onClick={() => close(index)}
              >
                {icon && <Image source={{ uri: icon.icon }} style={iconSize} />}
                {text}
              </button>
            ))}
          </div>
        </Dialog>
      );
    });
    // Must come after `openDialog`, which has set `dismiss` by now. Before it, the function that
    // does nothing would be registered.
    registerDismissibleAlert(dismiss, resultPromise);
    void resultPromise.then(callback);
  },
});
