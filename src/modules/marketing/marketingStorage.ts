import { createStorage, device } from '@/core';

/** Don't rename these keys: devices have data stored under them. */
type InstallationKey =
  | 'tourInstallshown'
  | 'tabCourses'
  | 'autoScrollModalSettingsShown'
  | `unsentQuizAnswers-${number | 'guest'}`;

/** Flags of this installation, whoever is signed in. A new installation starts without them. */
export const marketingStorage = createStorage<InstallationKey>(`marketing${device.getFirstInstallTimeSync()}`);
