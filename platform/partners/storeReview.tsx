import { recorded } from '../deviceHooks';
import { Dialog, openDialog } from '../dialogs/dialog';
import { deviceText } from '../texts';

const askForReview = () =>
  openDialog<boolean>((answer) => (
    <Dialog kind="review" label={deviceText('device.review_title')} onBack={() => answer(false)}>
      <h2>{deviceText('device.review_question')}</h2>
      <p>{deviceText('device.review_hint')}</p>
      <div className="device-buttons">
        <button type="button" data-style="cancel" data-testid="device-review-later" onClick={() => answer(false)}>
          {deviceText('device.not_now')}
        </button>
        <button type="button" data-testid="device-review-rate" onClick={() => answer(true)}>
          {deviceText('device.rate')}
        </button>
      </div>
    </Dialog>
  ));

/** Whoever asks while the question stands gets its answer, not a second dialog. */
let asking: Promise<boolean> | undefined;
const askOnce = () => (asking ??= askForReview().finally(() => (asking = undefined)));

export const StoreReview = {
  request: recorded(
    'StoreReview.request',
    (_options: object, callback: (success: boolean) => void) => void askOnce().then(callback),
    (_error, _options, callback) => callback(false),
  ),
};
