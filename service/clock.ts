import { settings } from './settings';

/** The service's time in milliseconds; tests may shift it. */
export const getCurrentTime = () => Date.now() + settings.clock_shift_s * 1000;

/** The same in Unix seconds, as replies carry it. */
export const getUnixTime = () => Math.floor(getCurrentTime() / 1000);

/** Milliseconds that have gone by, also when the clock is put right meanwhile. */
export const getMonotonicTime = () => performance.now() + settings.clock_shift_s * 1000;

export const wait = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds));
