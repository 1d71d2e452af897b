import { createRandomId } from '../ids';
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
/** Whether the device has a large screen and isn't operated by touch. */
const isDesktop =
  tablet === undefined &&
  !!screen &&
  Math.min(screen.width, screen.height) >= 600 &&
  !matchMedia?.('(pointer: coarse)').matches;
const installedAt = getOrCreateDeviceValue('installedAt', Date.now);

const modelInfo = isIos
  ? {
      model: startParameters.mac ? 'Mac' : 'iPhone 14',
      modelId: 'iPhone14,7',
      brand: 'Apple',
      deviceManufacturer: 'Apple',
    }
  : { model: 'Phone', modelId: 'phone', brand: 'Generic', deviceManufacturer: 'Generic' };

/** Latest known disk size in bytes. The app reads it synchronously, but browsers only report it with a delay. */
const disk = { total: 64 * gibibyte, free: 32 * gibibyte, checkedAt: 0 };
/** Minimum time in ms between two reads of the disk size. Reading is slow, and every analytics event needs it. */
const minCheckInterval = 10_000;

export async function updateDiskSize() {
  disk.checkedAt = Date.now();
  const { quota, usage = 0 } = (await globalThis.navigator?.storage?.estimate?.().catch(() => undefined)) ?? {};
  if (quota) Object.assign(disk, { total: quota, free: quota - usage });
}

/** Information about the device. Browsers don't provide all of it, so some values are fixed. */
export const device = {
  ...modelInfo,
  uniqueId: getOrCreateDeviceValue('uniqueId', createRandomId),
  systemName: isIos ? 'iOS' : 'Android',
  systemVersion: system,
  apiVersion: isIos ? parseInt(system, 10) : (apiVersions[parseInt(system, 10)] ?? 33),
  isTablet: tablet ?? shortSide >= 600,
  canRotate: !isDesktop,
  appName: 'Vellora',
  appVersion: import.meta.env['VITE_APP_VERSION'] ?? '1.0.0',
  buildNumber: startParameters.build,
  bundleId: import.meta.env['VITE_BUNDLE_ID'] ?? 'com.vellora.mobile',
  /** In bytes, like all sizes here. */
  totalMemory: ((globalThis.navigator as { deviceMemory?: number } | undefined)?.deviceMemory ?? 4) * gibibyte,
  get totalDiskCapacity() {
    return disk.total;
  },
  getFreeDiskStorage() {
    if (Date.now() - disk.checkedAt > minCheckInterval) void updateDiskSize();
    return disk.free;
  },
  getFirstInstallTime: async () => installedAt,
  getFirstInstallTimeSync: () => installedAt,
  getBatteryLevel: () => 1,
  getIsBatteryCharging: () => true,
};

export const DeviceCountryModule = { countryCode: startParameters.country };

export const Localization = {
  locale: startParameters.locale,
  country: startParameters.country,
  /**
   * Sets the page's language, such as "zh-CN", for screen readers and fonts. `texts` translates the phone's own texts.
   */
  setLanguage(languageTag: string, texts?: DeviceTexts) {
    globalThis.document?.documentElement.setAttribute('lang', languageTag);
    setDeviceTexts(texts);
  },
  /** Only read when needed, because the first call takes 20 ms. */
  get timeZone() {
    return Intl.DateTimeFormat().resolvedOptions().timeZone;
  },
};
