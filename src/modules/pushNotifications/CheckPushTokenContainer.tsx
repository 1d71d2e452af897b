import { useEffect } from 'react';
import { store } from '@/store';
import { pushNotificationsThunks } from './pushNotificationsThunks';

/** Looks once a start whether the app may still notify. */
export function CheckPushTokenContainer() {
  useEffect(() => void store.dispatch(pushNotificationsThunks.checkAndRegisterNewToken()), []);
  return null;
}
