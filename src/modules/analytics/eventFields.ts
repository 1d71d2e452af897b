/*
 * Builds the parts of an event that come from the clock, the device and the experiments.
 * `getDates` and `getDevice` assemble their values at each call, whereas the source, device class
 * and system name are fixed when the module loads. Device data and experiments are sent as
 * parallel lists, in which equal positions belong together.
 */
import { device, type Experiment, platform } from '@/core';
import { formatDate } from '@/locale';
import { screenMetrics } from '@/ui';

const twoSymbolString = (value: number) => String(value).padStart(2, '0');

/** Formats a date in UTC as "2024-03-07 9:05:03", without a leading zero in the hour. */
function toUtcText(date: Date) {
  // `toISOString` uses UTC, like the getters below, so date and time agree even if the local day
  // differs.
  const isoDate = date.toISOString().slice(0, 10);
  return `${isoDate} ${date.getUTCHours()}:${twoSymbolString(date.getUTCMinutes())}:${twoSymbolString(date.getUTCSeconds())}`;
}

/** Returns the number of seconds to add to the local time to get UTC. */
export const getTimeZoneOffset = () => new Date().getTimezoneOffset() * 60;

export function getDates() {
  // All fields share this moment. Two hours ahead of UTC, 11:05:03 local time comes with "9:05:03"
  // and an offset of -7200.
  const now = new Date();
  const localTime = formatDate(now, 'YYYY-MM-DD HH:mm:ss');
  return {
    date: localTime.slice(0, 10),
    datetime: toUtcText(now),
    datetime_client: localTime,
    datetime_client_offset: getTimeZoneOffset(),
    datetime_device: localTime,
  };
}

/**
 * Everything but iOS counts as Android.
 */
export const appSource = platform.isIos ? 'VL_IOS' : 'VL_ANDROID';
export const deviceClass = platform.isTablet ? 3 : 2;
export const systemName = platform.isIos ? 'iOS' : 'Android';

/**
 * 64,000,000,000 bytes give "59.60".
 */
const toGibibytes = (bytes: number) => (bytes / 2 ** 30).toFixed(2);

/**
 * A missing battery level counts as 0, and 0.42 becomes "42".
 */
function getDeviceData() {
  const { fontScale, height, orientation, scale, width } = screenMetrics.getScreenData();
  return {
    'font scale': String(fontScale),
    height: height.toFixed(2),
    orientation,
    scale: String(scale),
    width: width.toFixed(2),
    ram: platform.memory.toFixed(2),
    storage: toGibibytes(device.totalDiskCapacity),
    'free storage': toGibibytes(device.getFreeDiskStorage()),
    'charge percentage': ((device.getBatteryLevel() || 0) * 100).toFixed(0),
    'charge action': String(device.getIsBatteryCharging()),
  };
}

export function getDevice() {
  // Read once, so that the names and values below have the same order and length.
  const deviceData = getDeviceData();
  return {
    app_version: device.appVersion,
    build_number: device.buildNumber,
    uniq_id: device.uniqueId,
    device_id: device.uniqueId,
    os_version: device.systemVersion,
    os: systemName,
    device_manufacturer: device.deviceManufacturer,
    device_model: device.model,
    source: appSource,
    platform: deviceClass,
    'device_data.parameter': Object.keys(deviceData),
    'device_data.value': Object.values(deviceData),
  };
}

/**
 * Without experiments, both lists are empty but present.
 */
export const getExperiments = (experiments: readonly Experiment[] = []) => ({
  'experiments.id': experiments.map(({ id }) => id),
  'experiments.variation': experiments.map(({ variation }) => variation),
});
