import { createRecordedMethod } from '../deviceHooks';
import { getDeviceText } from '../texts';
import { Dialog, openDialog } from './dialog';

/** Tells the user how to find the browser's settings for the app, because a page can't open them. */
export const showSettingsHint = createRecordedMethod('settings.open', async () => {
  void openDialog<void>((close) => (
    <Dialog kind="settings" label={getDeviceText('device.site_settings')} onBack={() => close()}>
      <h2>{getDeviceText('device.site_settings')}</h2>
      <p>{getDeviceText('device.site_settings_hint')}</p>
      <div className="device-buttons">
        <button type="button" data-testid="device-settings-ok" onClick={() => close()}>
          {getDeviceText('device.ok')}
        </button>
      </div>
    </Dialog>
  ));
});
