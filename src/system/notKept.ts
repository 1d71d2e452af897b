import { NotKeptError } from '@platform';
import { okay, presentAlert } from '@/ui';

let isOpen = false;

/** Tells the user, one alert at a time, why something can't be kept on the device, and what helps. Any other error tells nothing. */
export async function tellIfNotKept(error: unknown) {
  if (!(error instanceof NotKeptError) || isOpen) return;
  isOpen = true;
  const { reason } = error;
  await presentAlert({
    title: `alerts.storage_${reason}.title`,
    message: `alerts.storage_${reason}.message`,
    buttons: [okay],
  });
  isOpen = false;
}
