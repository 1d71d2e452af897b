import { randomId } from '../ids';
import { startParameters } from '../startParameters';
import { getOrCreateDeviceValue } from '../storage/storage';
import { type DeviceTexts, setDeviceTexts } from '../texts';
import { getWindowSize } from './windowSize';

const { platform, system, tablet } = startParameters;
const isIos = platform === 'ios';

const apiVersions: Record<string, number> = { 9: 28, 10: 29, 11: 30, 12: 31, 13: 33, 14: 34 };
const gibibyte = 2 ** 30;

const shortSide = Math.min(...Object.values(getWindowSize()));
const { screen, matchMedia } = globalThis as Partial<typeof globalThis>;
/** A big screen that no finger works on. */
const isDesktop =
  tablet === undefined &&
  !!screen &&
  Math.min(screen.width, screen.height) >= 600 &&
  !matchMedia?.('(pointer: coarse)').matches;
const installedAt = getOrCreateDeviceValue('installedAt', Date.now);

const make = isIos
  ? { model: startParameters.mac ? 'Mac' : 'iPhone 14', id: 'iPhone14,7', brand: 'Apple', deviceManufacturer: 'Apple' }
  : { model: 'Phone', id: 'phone', brand: 'Generic', deviceManufacturer: 'Generic' };

/** The browser tells its disk's size only after a while, the app wants it at once: this is the latest answer. */
const disk = { total: 64 * gibibyte, free: 32 * gibibyte, askedAt: 0 };
/** In ms. To ask takes longer than all the rest of an event, and every event wants to know. */
const shortestPause = 10_000;

export async function readDiskSize() {
  disk.askedAt = Date.now();
  const { quota, usage = 0 } = (await globalThis.navigator?.storage?.estimate?.().catch(() => undefined)) ?? {};
  if (quota) Object.assign(disk, { total: quota, free: quota - usage });
}

/** What the device tells of itself. Fields are read once, functions ask each time. */
export const device = {
  ...make,
  uniqueId: getOrCreateDeviceValue('uniqueId', randomId),
  systemName: isIos ? 'iOS' : 'Android',
  systemVersion: system,
  apiVersion: isIos ? parseInt(system, 10) : (apiVersions[parseInt(system, 10)] ?? 33),
  isTablet: tablet ?? shortSide >= 600,
  canBeTurned: !isDesktop,
  appName: 'Vellora',
  appVersion: import.meta.env['VITE_APP_VERSION'] ?? '1.0.0',
  buildNumber: startParameters.build,
  bundleId: import.meta.env['VITE_BUNDLE_ID'] ?? 'com.vellora.mobile',
  /** Bytes, as all sizes here. */
  totalMemory: ((globalThis.navigator as { deviceMemory?: number } | undefined)?.deviceMemory ?? 4) * gibibyte,
  get totalDiskCapacity() {
    return disk.total;
  },
  getFreeDiskStorage() {
    if (Date.now() - disk.askedAt > shortestPause) void readDiskSize();
    return disk.free;
  },
  getFirstInstallTime: async () => installedAt,
  getFirstInstallTimeSync: () => installedAt,
  getBatteryLevel: () => 1,
  getIsBatteryCharging: () => true,
};

export const DeviceCountryModule = { countryCode: startParameters.country };

/** The regional settings. */
export const Localization = {
  locale: startParameters.locale,
  country: startParameters.country,
  /** Tells screen readers and the choice of fonts which language the app speaks, "zh-CN", and its words to the phone. */
  setLanguage(tag: string, texts?: DeviceTexts) {
    globalThis.document?.documentElement.setAttribute('lang', tag);
    setDeviceTexts(texts);
  },
  /** Asked for when needed: the first answer takes 20 ms. */
  get timeZone() {
    return Intl.DateTimeFormat().resolvedOptions().timeZone;
  },
};
