/*
 * Puts a question before an account action and runs the given callback only on a yes.
 * `askToConfirm` gives false both for its added cancel button and for a dismissal, so in either
 * case nothing runs.
 */
import { askToConfirm } from '@/ui';

/** Questions about the user's account. Each function only calls `callback` if the user confirms. */
export const systemThunks = {
  async showConfirmDeleteAccount(callback: () => void) {
    const isConfirmed = await askToConfirm({
      title: 'screen_profile.want_to_delete_account',
      message: 'screen_profile.account_will_be_removed',
      button: { id: 'delete', style: 'destructive', text: 'screen_profile.delete_account' },
    });
    if (isConfirmed) callback();
  },

  async showConfirmLogout(callback: () => void) {
    // The id only has to differ from "cancel", the id of the added cancel button. It isn't shown
    // to the user.
    const isConfirmed = await askToConfirm({
      title: 'screen_profile.want_to_logout',
      button: { id: 'delete', style: 'destructive', text: 'screen_profile.logout' },
    });
    if (isConfirmed) callback();
  },
};
