import { useEffect } from 'react';
import { store } from '@/store';
import { pushNotificationsThunks } from './pushNotificationsThunks';

/** Checks at startup whether notifications are allowed. */
export function CheckPushTokenContainer() {
  useEffect(() => void store.dispatch(pushNotificationsThunks.checkAndRegisterNewToken()), []);
  return null;
}
