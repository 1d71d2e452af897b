import { createStorage, device } from '@/core';

/** Don't rename these keys: devices have data stored under them. */
type InstallationKey = 'tourInstallshown' | 'tabCourses' | 'autoScrollModalSettingsShown';

/** Storage of this installation. It's shared by all users, and a new installation starts with an empty one. */
export const marketingStorage = createStorage<InstallationKey>(`marketing${device.getFirstInstallTimeSync()}`);
