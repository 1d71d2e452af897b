/** Origin of the app's page. The service has the same origin, unless the build sets another one. */
export const appOrigin = globalThis.location?.origin ?? 'http://localhost';
