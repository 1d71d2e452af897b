import { recordedInterface } from '../deviceHooks';
import { Dialog, openDialog } from '../dialogs/dialog';

export interface SupportIdentity {
  email: string;
  conversationsEnabled: boolean;
  customFields: Record<string, unknown>;
}

let identity: SupportIdentity | undefined;

async function showPage(kind: string, title: string) {
  void openDialog<void>((answer) => (
    <Dialog kind={kind} label={title} shape="page" onBack={() => answer()}>
      <h2>{title}</h2>
      <p>{identity ? `You are known here as ${identity.email}.` : 'You are here as a guest.'}</p>
      <div className="device-buttons">
        <button type="button" data-testid={`device-${kind}-close`} onClick={() => answer()}>
          Close
        </button>
      </div>
    </Dialog>
  ));
}

/** Resolves at once: sign-in and sign-out wait for it. */
export const CustomerSupportModule = recordedInterface('CustomerSupportModule', {
  async setupIdentity(user: SupportIdentity) {
    identity = user;
  },
  async loginUnidentified() {
    identity = undefined;
  },
  async logout() {
    identity = undefined;
  },
  showHelpCenter: () => showPage('help', 'Help Center'),
  showConversations: () => showPage('conversations', 'Conversations'),
});
