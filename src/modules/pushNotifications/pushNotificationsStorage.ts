import { createStorage } from '@/core';

/** Holds the push token that was last sent ("sentToken") and the last reported permission. */
export const pushNotificationsStorage = createStorage('pushNotifications');
