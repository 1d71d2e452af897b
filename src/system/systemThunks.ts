import type { TranslationKey } from '@/locale';
import { presentAlert } from '@/ui';

interface ConfirmOptions {
  title: TranslationKey;
  message?: TranslationKey;
  confirmLabel: TranslationKey;
}

/** Creates a function that asks for confirmation and only calls `callback` if the user agrees. */
const createConfirmation =
  ({ title, message, confirmLabel }: ConfirmOptions) =>
  async (callback: () => void) => {
    const buttonId = await presentAlert({
      cancelable: true,
      title,
      message,
      buttons: [{ text: confirmLabel, style: 'destructive', id: 'delete' }],
    });
    if (buttonId === 'delete') callback();
  };

export const systemThunks = {
  showConfirmDeleteAccount: createConfirmation({
    title: 'screen_profile.want_to_delete_account',
    message: 'screen_profile.account_will_be_removed',
    confirmLabel: 'screen_profile.delete_account',
  }),
  showConfirmLogout: createConfirmation({
    title: 'screen_profile.want_to_logout',
    confirmLabel: 'screen_profile.logout',
  }),
};
