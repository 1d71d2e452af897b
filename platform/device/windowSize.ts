/** Returns the current size of the window or, outside a browser, that of a phone. */
export const getWindowSize = () => ({ width: globalThis.innerWidth ?? 390, height: globalThis.innerHeight ?? 844 });
