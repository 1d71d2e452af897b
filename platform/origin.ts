/** Where the app came from. Its service answers at the same address. */
export const appOrigin = globalThis.location?.origin ?? 'http://localhost';
