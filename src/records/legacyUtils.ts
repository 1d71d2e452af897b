import { PermissionsAndroid, type PermissionStatus } from 'react-native';
import { localizeNumber, translate } from '@/locale';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';

/** For searches: without regard to case and to which of two apostrophes a keyboard writes. */
const toSearchable = (text?: string | null) =>
  String(text ?? '')
    .toLowerCase()
    .replaceAll('’', "'");

function searchScores<Item extends { title?: string | null }>(list: Item[] | null | undefined, text?: string | null) {
  const term = toSearchable(text);
  return (list ?? []).filter(({ title }) => toSearchable(title).includes(term));
}

const isEmpty = (value: unknown) => [undefined, null, false, 0, '', '0'].includes(value as never);

/** "2024-01-05", the day in UTC. */
const formatDate = (milliseconds: number) => new Date(milliseconds).toISOString().slice(0, 10);

/** "Jan 05, 2024", the day where the device is. */
const formatTimestamp = (seconds: number) =>
  new Date(seconds * 1000).toLocaleDateString('en-US', { month: 'short', day: '2-digit', year: 'numeric' });

/** A count as lists show it: 999, "1.5K", "2M". */
function formatNumber(value: number, precision?: number): string;
function formatNumber(value: number | null | undefined, precision?: number): string | null | undefined;
function formatNumber(value: number | null | undefined, precision = 1) {
  if (value == null) return value;
  const shorten = (unit: number, sign: string) =>
    `${localizeNumber(value / unit, { precision, strip_insignificant_zeros: true })}${sign}`;
  if (value > 1_000_000) return shorten(1_000_000, 'M');
  if (value > 1000) return shorten(1000, 'K');
  return String(value);
}

/** A rating as lists show it: 4 is "4.0". */
const toNumber = (value: number | null | undefined, precision = 1) =>
  value == null ? value : localizeNumber(value, { precision });

async function requestStoragePermission(): Promise<PermissionStatus | null> {
  try {
    return await PermissionsAndroid.request('android.permission.READ_EXTERNAL_STORAGE', {
      title: translate('permissions.storage.initial_alert_title'),
      message: translate('permissions.storage.initial_alert_message'),
      buttonPositive: translate('actions.okay'),
    });
  } catch (error) {
    sendMessage('requestStoragePermission', error);
    return null;
  }
}

async function onGrantStoragePermission(onGranted: () => void, onDenied: () => void) {
  const status = await requestStoragePermission();
  if (status === 'granted') {
    reportEvent(AnalyticsEvents.PERMISSION_STORAGE_SUCCESS);
    onGranted();
  } else {
    reportEvent(AnalyticsEvents.PERMISSION_STORAGE_FAILURE, status === null ? {} : { status });
    onDenied();
  }
}

/** A number that stands for a text, the same in every run. */
function hashCode(text?: string | null) {
  let hash = 0;
  for (let index = 0; index < (text?.length ?? 0); index++) hash = (hash * 31 + text!.charCodeAt(index)) | 0;
  return Math.abs(hash);
}

/** Copies that know their place in the list. One that knows it already stays: copying a long list would stall it. */
const makeIndexed = <Item extends object>(list: Item[] | null | undefined) =>
  (list ?? []).map((item, index) => {
    const key = String(index);
    return 'key' in item && item.key === key ? (item as Item & { key: string }) : { ...item, key };
  });

export const legacyUtils = {
  searchScores,
  toSearchable,
  isEmpty,
  formatDate,
  formatTimestamp,
  formatNumber,
  toNumber,
  requestStoragePermission,
  onGrantStoragePermission,
  hashCode,
  makeIndexed,
};
