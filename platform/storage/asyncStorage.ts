import { webStorage } from './webStorage';

const getStorageKey = (key: string) => `async/${key}`;

/** Stores strings that all users of the device share. `setItem` rejects if the browser can't store a string. */
export const asyncStorage = {
  getItem: async (key: string) => webStorage.getItem(getStorageKey(key)),
  setItem: async (key: string, text: string) => webStorage.setItem(getStorageKey(key), text),
  removeItem: async (key: string) => webStorage.removeItem(getStorageKey(key)),
};
