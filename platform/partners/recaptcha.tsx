import { useImperativeHandle, useState, type ReactNode, type Ref } from 'react';
import { Dialog } from '../dialogs/dialog';
import { getDeviceText } from '../texts';

export interface RecaptchaHandle {
  open(): void;
  close(): void;
}

interface RecaptchaProps {
  siteKey: string;
  baseUrl: string;
  headerComponent?: ReactNode;
  onVerify: (token: string) => void;
  /** Called when the challenge has expired. It stays open. */
  onExpire?: () => void;
  onError?: (error: Error) => void;
  /** Called when the back button has closed the challenge. */
  onBackRequest?: () => void;
  ref?: Ref<RecaptchaHandle>;
}

/** A challenge that fills the window. It closes before it reports a result. */
export function Recaptcha({ headerComponent, onVerify, onExpire, onError, onBackRequest, ref }: RecaptchaProps) {
  const [isOpen, setOpen] = useState(false);
  useImperativeHandle(ref, () => ({ open: () => setOpen(true), close: () => setOpen(false) }), []);

  const createCloseHandler = (callback?: () => void) => () => {
    setOpen(false);
    callback?.();
  };

  if (!isOpen) return null;
  return (
    <Dialog
      kind="captcha"
      label={getDeviceText('device.captcha_title')}
      shape="page"
      theme="dark"
      onBack={createCloseHandler(onBackRequest)}
    >
      {headerComponent}
      <h2>{getDeviceText('device.captcha_title')}</h2>
      <p>{getDeviceText('device.captcha_hint')}</p>
      <div className="device-buttons device-stacked">
        <button type="button" data-testid="device-captcha-solve" onClick={createCloseHandler(() => onVerify('solved'))}>
          {getDeviceText('device.captcha_solve')}
        </button>
        <button type="button" data-testid="device-captcha-expire" onClick={onExpire}>
          {getDeviceText('device.captcha_expire')}
        </button>
        <button
          type="button"
          data-testid="device-captcha-fail"
          onClick={createCloseHandler(() => onError?.(new Error('The challenge failed')))}
        >
          {getDeviceText('device.captcha_fail')}
        </button>
      </div>
    </Dialog>
  );
}
