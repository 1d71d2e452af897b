import { NotKeptError } from '@platform';
import { okay, presentAlert } from '@/ui';

let isOpen = false;
/** The reasons that the user has heard of. */
const told = new Set<NotKeptError['reason']>();

/** Tells the user, one alert at a time, why something can't be kept on the device, and what helps. Any other error tells nothing. */
export async function alertIfNotStored(error: unknown) {
  if (!(error instanceof NotKeptError) || isOpen) return;
  isOpen = true;
  const { reason } = error;
  told.add(reason);
  await presentAlert({
    title: `alerts.storage_${reason}.title`,
    message: `alerts.storage_${reason}.message`,
    buttons: [okay],
  });
  isOpen = false;
}

/** The same where nobody has asked for anything to be kept: once is enough. */
export async function alertOnceIfNotStored(error: unknown) {
  if (error instanceof NotKeptError && !told.has(error.reason)) await alertIfNotStored(error);
}
