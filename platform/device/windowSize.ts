/** The window as it stands; without one, that of a phone. */
export const getWindowSize = () => ({ width: globalThis.innerWidth ?? 390, height: globalThis.innerHeight ?? 844 });
