import { device } from './device';
import { platform } from './platform';

/** Cuts a version of four to six digits in twos, from its end: 12345 is 1.23.45. Any other text stays as it is. */
export const formatVersionDigits = (version: string) =>
  version.replace(/^(\d\d??)(\d\d??)(\d\d)$/, (_, ...parts) => parts.slice(0, 3).map(Number).join('.'));

/** The version as the user reads it. On iOS it is stored without points. */
export const appVersionText = platform.isIos ? formatVersionDigits(device.appVersion) : device.appVersion;
