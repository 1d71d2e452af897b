/**
 * Returns true if the app runs in a browser on an iPhone or iPad. All of these use Safari's engine. Safari has the
 * property `standalone` on Macs, too, but those have no touchscreen.
 */
export const isIosBrowser = () => !!globalThis.navigator?.maxTouchPoints && 'standalone' in navigator;
