import { recorded } from '../deviceHooks';
import { Dialog, openDialog } from './dialog';

/** No page can open the browser's settings: this tells the way there. */
export const showSettingsHint = recorded('settings.open', async () => {
  void openDialog<void>((answer) => (
    <Dialog kind="settings" label="Site settings" onBack={() => answer()}>
      <h2>Site settings</h2>
      <p>
        To allow the microphone or notifications, press the sign to the left of the page’s address, then choose “Allow”.
      </p>
      <div className="device-buttons">
        <button type="button" data-testid="device-settings-ok" onClick={() => answer()}>
          OK
        </button>
      </div>
    </Dialog>
  ));
});
