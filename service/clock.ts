import { settings } from './settings';

/** The service's time in milliseconds; tests may shift it. */
export const clock = () => Date.now() + settings.clock_shift_s * 1000;

/** The same in Unix seconds, as replies carry it. */
export const now = () => Math.floor(clock() / 1000);

/** Milliseconds that have gone by, also when the clock is put right meanwhile. */
export const elapsed = () => performance.now() + settings.clock_shift_s * 1000;

export const wait = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds));
