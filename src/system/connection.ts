import { InteractionManager } from 'react-native';
import { NetInfo } from '@platform';
import { okay, presentAlert } from '@/ui';

export class NoConnectionError extends Error {
  constructor() {
    super('No connection');
  }
}

/** Shows an alert that can't be canceled, so the promise only resolves once the user has pressed its button. */
const showConnectionAlert = () =>
  presentAlert({
    title: 'alerts.connection_error.title',
    message: 'alerts.connection_error.message',
    buttons: [okay],
  });

const isConnected = async () => (await NetInfo.fetch()).isConnected;

let isAlertOpen = false;

/** Throws if the device is offline. By default, also shows an alert, unless one is open. */
export async function checkConnection(withAlert = true) {
  if (await isConnected()) return;

  if (withAlert && !isAlertOpen) {
    isAlertOpen = true;
    InteractionManager.runAfterInteractions(() => void showConnectionAlert().then(() => (isAlertOpen = false)));
  }
  throw new NoConnectionError();
}

export async function checkConnectionSafely() {
  try {
    await checkConnection();
    return true;
  } catch (error) {
    if (error instanceof NoConnectionError) return false;
    throw error;
  }
}

const maxAlerts = 10;

/** Repeats an alert until the device is online. Throws after `maxAlerts`, or at once if `withAlert` is false. */
export async function ensureNetwork(withAlert = true) {
  for (let alertCount = 0; !(await isConnected());) {
    if (!withAlert) throw new NoConnectionError();
    await showConnectionAlert();
    alertCount += 1;
    if (alertCount === maxAlerts) throw new NoConnectionError();
  }
}
