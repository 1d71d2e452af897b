import { createRecordedInterface } from '../deviceHooks';
import { Dialog, openDialog } from '../dialogs/dialog';
import { type DeviceText, getDeviceText } from '../texts';

export interface SupportIdentity {
  email: string;
  conversationsEnabled: boolean;
  customFields: Record<string, unknown>;
}

let identity: SupportIdentity | undefined;

/** Returns the user's email or, if they have none, their username. */
const getDisplayName = () => identity?.email ?? (identity?.customFields['username'] as string | undefined);

async function showPage(kind: string, titleKey: DeviceText) {
  const title = getDeviceText(titleKey);
  const name = getDisplayName();
  void openDialog<void>((close) => (
    <Dialog kind={kind} label={title} shape="page" onBack={() => close()}>
      <h2>{title}</h2>
      <p>{name ? getDeviceText('device.support_email', { email: name }) : getDeviceText('device.support_guest')}</p>
      <div className="device-buttons">
        <button type="button" data-testid={`device-${kind}-close`} onClick={() => close()}>
          {getDeviceText('device.close')}
        </button>
      </div>
    </Dialog>
  ));
}

/** All methods resolve at once, because sign-in and sign-out wait for them. */
export const CustomerSupportModule = createRecordedInterface('CustomerSupportModule', {
  async setupIdentity(user: SupportIdentity) {
    identity = user;
  },
  async loginUnidentified() {
    identity = undefined;
  },
  async logout() {
    identity = undefined;
  },
  showHelpCenter: () => showPage('help', 'device.help_center'),
  showConversations: () => showPage('conversations', 'device.conversations'),
});
