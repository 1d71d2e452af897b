import { InteractionManager } from 'react-native';
import { getIsOffline, systemStoreChunk } from '@/core';
import { getStoreValue } from '@/store';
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

let isAlertOpen = false;

/** Throws if the device is known to be offline. By default, also shows an alert, unless one is open. */
export function checkConnection(withAlert = true) {
  if (!getStoreValue(getIsOffline)) return;

  if (withAlert && !isAlertOpen) {
    isAlertOpen = true;
    InteractionManager.runAfterInteractions(() => void showConnectionAlert().then(() => (isAlertOpen = false)));
  }
  throw new NoConnectionError();
}

export function checkConnectionSafely() {
  try {
    checkConnection();
    return true;
  } catch (error) {
    if (error instanceof NoConnectionError) return false;
    throw error;
  }
}

const maxAlerts = 10;

/** Repeats an alert until the device is online. Throws after `maxAlerts`, or at once if `withAlert` is false. */
export async function ensureNetwork(withAlert = true) {
  for (let alertCount = 0; !getStoreValue(systemStoreChunk.props.getNetwork)?.isConnected;) {
    if (!withAlert) throw new NoConnectionError();
    await showConnectionAlert();
    alertCount += 1;
    if (alertCount === maxAlerts) throw new NoConnectionError();
  }
}
