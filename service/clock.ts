import { settings } from './settings';

/** Returns the service's time in Unix milliseconds. Tests can shift it. */
export const getCurrentTime = () => Date.now() + settings.clock_shift_s * 1000;

/** Returns the service's time in Unix seconds, as in most replies. */
export const getUnixTime = () => Math.floor(getCurrentTime() / 1000);

/** Returns a time in ms for measuring durations. Corrections of the system clock don't affect it. */
export const getMonotonicTime = () => performance.now() + settings.clock_shift_s * 1000;

export const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
