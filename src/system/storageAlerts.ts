import { NotStoredError } from '@platform';
import { okay, presentAlert } from '@/ui';

let isAlertOpen = false;
/** Reasons for which the user has already seen an alert. */
const alertedReasons = new Set<NotStoredError['reason']>();

/** Explains in an alert why data can't be stored. Ignores other errors, and all errors while the alert is open. */
export async function alertIfNotStored(error: unknown) {
  if (!(error instanceof NotStoredError) || isAlertOpen) return;
  isAlertOpen = true;
  const { reason } = error;
  alertedReasons.add(reason);
  await presentAlert({
    title: `alerts.storage_${reason}.title`,
    message: `alerts.storage_${reason}.message`,
    buttons: [okay],
  });
  isAlertOpen = false;
}

/** Like `alertIfNotStored`, but alerts only once per reason. Use it for data that the user hasn't asked to store. */
export async function alertOnceIfNotStored(error: unknown) {
  if (error instanceof NotStoredError && !alertedReasons.has(error.reason)) await alertIfNotStored(error);
}
