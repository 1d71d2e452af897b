/** Where the app came from. Unless the build says otherwise, its service answers at the same address. */
export const appOrigin = globalThis.location?.origin ?? 'http://localhost';
