import { recorded } from '../deviceHooks';
import { Dialog, openDialog } from '../dialogs/dialog';

const askForReview = () =>
  openDialog<boolean>((answer) => (
    <Dialog kind="review" label="Rate this app" onBack={() => answer(false)}>
      <h2>Do you enjoy Vellora?</h2>
      <p>A rating in the store helps other musicians to find it.</p>
      <div className="device-buttons">
        <button type="button" data-style="cancel" data-testid="device-review-later" onClick={() => answer(false)}>
          Not now
        </button>
        <button type="button" data-testid="device-review-rate" onClick={() => answer(true)}>
          Rate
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
