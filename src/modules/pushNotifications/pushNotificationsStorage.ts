import { createStorage } from '@/core';

/** Holds `sentToken`, the push token sent last, and `notificationPermissions`, the permission reported last. */
export const pushNotificationsStorage = createStorage('pushNotifications');
