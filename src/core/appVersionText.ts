import { device } from './device';
import { platform } from './platform';

/** Adds dots to a version of four to six digits: "12345" becomes "1.23.45". Returns any other text unchanged. */
export const formatVersionDigits = (version: string) =>
  version.replace(/^(\d\d??)(\d\d??)(\d\d)$/, (_, ...parts) => parts.slice(0, 3).map(Number).join('.'));

/** The app's version for display. On iOS, it's stored without dots. */
export const appVersionText = platform.isIos ? formatVersionDigits(device.appVersion) : device.appVersion;
