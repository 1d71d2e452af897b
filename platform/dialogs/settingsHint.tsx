import { recordedMethod } from '../deviceHooks';
import { getDeviceText } from '../texts';
import { Dialog, openDialog } from './dialog';

/** No page can open the browser's settings: this tells the way there. */
export const showSettingsHint = recordedMethod('settings.open', async () => {
  void openDialog<void>((answer) => (
    <Dialog kind="settings" label={getDeviceText('device.site_settings')} onBack={() => answer()}>
      <h2>{getDeviceText('device.site_settings')}</h2>
      <p>{getDeviceText('device.site_settings_hint')}</p>
      <div className="device-buttons">
        <button type="button" data-testid="device-settings-ok" onClick={() => answer()}>
          {getDeviceText('device.ok')}
        </button>
      </div>
    </Dialog>
  ));
});
