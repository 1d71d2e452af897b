import { createStorage, device } from '@/core';

/** Don't rename these keys: devices have data stored under them. */
type InstallationKey =
  | 'tourInstallshown'
  | 'tabCourses'
  | 'autoScrollModalSettingsShown'
  | `unsentQuizAnswers-${number | 'guest'}`;

/** Values that belong to this installation, not to a user. A new installation starts without them. */
export const marketingStorage = createStorage<InstallationKey>(`marketing${device.getFirstInstallTimeSync()}`);
