import { webStorage } from './webStorage';

const place = (key: string) => `async/${key}`;

/** Texts of the device, whoever is signed in. A write that the browser refuses rejects. */
export const asyncStorage = {
  getItem: async (key: string) => webStorage.getItem(place(key)),
  setItem: async (key: string, text: string) => webStorage.setItem(place(key), text),
  removeItem: async (key: string) => webStorage.removeItem(place(key)),
};
