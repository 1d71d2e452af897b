import { createStorage } from '@/core';

/** What the service was told last: "sentToken" and "notificationPermissions". */
export const pushNotificationsStorage = createStorage('pushNotifications');
