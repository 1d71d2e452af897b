import { recorded } from '../deviceHooks';
import { deviceText } from '../texts';
import { Dialog, openDialog } from './dialog';

/** No page can open the browser's settings: this tells the way there. */
export const showSettingsHint = recorded('settings.open', async () => {
  void openDialog<void>((answer) => (
    <Dialog kind="settings" label={deviceText('device.site_settings')} onBack={() => answer()}>
      <h2>{deviceText('device.site_settings')}</h2>
      <p>{deviceText('device.site_settings_hint')}</p>
      <div className="device-buttons">
        <button type="button" data-testid="device-settings-ok" onClick={() => answer()}>
          {deviceText('device.ok')}
        </button>
      </div>
    </Dialog>
  ));
});
