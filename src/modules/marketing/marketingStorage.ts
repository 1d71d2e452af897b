import { createStorage, device } from '@/core';

/** Flags of this installation, whoever is signed in. A new installation starts without them. */
export const marketingStorage = createStorage(`marketing${device.getFirstInstallTimeSync()}`);
