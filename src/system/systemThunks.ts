import type { TranslationKey } from '@/locale';
import { presentAlert } from '@/ui';

interface Question {
  title: TranslationKey;
  message?: TranslationKey;
  yes: TranslationKey;
}

/** Creates a function that asks for confirmation and only calls `callback` if the user agrees. */
const confirm =
  ({ title, message, yes }: Question) =>
  async (callback: () => void) => {
    const answer = await presentAlert({
      cancelable: true,
      title,
      message,
      buttons: [{ text: yes, style: 'destructive', id: 'delete' }],
    });
    if (answer === 'delete') callback();
  };

export const systemThunks = {
  showConfirmDeleteAccount: confirm({
    title: 'screen_profile.want_to_delete_account',
    message: 'screen_profile.account_will_be_removed',
    yes: 'screen_profile.delete_account',
  }),
  showConfirmLogout: confirm({ title: 'screen_profile.want_to_logout', yes: 'screen_profile.logout' }),
};
