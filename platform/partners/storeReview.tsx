import { createRecordedMethod } from '../deviceHooks';
import { Dialog, openDialog } from '../dialogs/dialog';
import { getDeviceText } from '../texts';

const promptForReview = () =>
  openDialog<boolean>((close) => (
    <Dialog kind="review" label={getDeviceText('device.review_title')} onBack={() => close(false)}>
      <h2>{getDeviceText('device.review_question')}</h2>
      <p>{getDeviceText('device.review_hint')}</p>
      <div className="device-buttons">
        <button type="button" data-style="cancel" data-testid="device-review-later" onClick={() => close(false)}>
          {getDeviceText('device.not_now')}
        </button>
        <button type="button" data-testid="device-review-rate" onClick={() => close(true)}>
          {getDeviceText('device.rate')}
        </button>
      </div>
    </Dialog>
  ));

/** Result of the open dialog, if any. Another request waits for it instead of opening a second dialog. */
let pendingPrompt: Promise<boolean> | undefined;
const promptOnce = () => (pendingPrompt ??= promptForReview().finally(() => (pendingPrompt = undefined)));

export const StoreReview = {
  request: createRecordedMethod(
    'StoreReview.request',
    (_options: object, callback: (success: boolean) => void) => void promptOnce().then(callback),
    (_error, _options, callback) => callback(false),
  ),
};
