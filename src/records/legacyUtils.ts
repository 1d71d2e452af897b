import { PermissionsAndroid, type PermissionStatus } from 'react-native';
import { localizeNumber, translate } from '@/locale';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';

/** Prepares a text for comparison in a search. Like the service, ignores case, accents and the kind of apostrophe. */
const toSearchable = (text?: string | null) =>
  String(text ?? '')
    .normalize('NFD')
    .replaceAll(/\p{M}/gu, '')
    .replaceAll('’', "'")
    .toLowerCase();

/** Returns the items whose title contains the text. Phone keyboards add a space after a word that they complete. */
function searchScores<Item extends { title?: string | null }>(list: Item[] | null | undefined, text?: string | null) {
  const term = toSearchable(text).trim();
  return (list ?? []).filter(({ title }) => toSearchable(title).includes(term));
}

const isEmpty = (value: unknown) => [undefined, null, false, 0, '', '0'].includes(value as never);

/** Returns the day in UTC, such as "2024-01-05". */
const formatDate = (milliseconds: number) => new Date(milliseconds).toISOString().slice(0, 10);

/** Returns the day in the device's time zone, such as "Jan 05, 2024". */
const formatTimestamp = (seconds: number) =>
  new Date(seconds * 1000).toLocaleDateString('en-US', { month: 'short', day: '2-digit', year: 'numeric' });

/** Shortens a count, as in "999", "1.5K" and "2M". */
function formatNumber(value: number, precision?: number): string;
function formatNumber(value: number | null | undefined, precision?: number): string | null | undefined;
function formatNumber(value: number | null | undefined, precision = 1) {
  if (value == null) return value;
  const shorten = (divisor: number, suffix: string) =>
    `${localizeNumber(value / divisor, { precision, strip_insignificant_zeros: true })}${suffix}`;
  if (value > 1_000_000) return shorten(1_000_000, 'M');
  if (value > 1000) return shorten(1000, 'K');
  return String(value);
}

/** Returns a rating as text, not as a number: 4 becomes "4.0". */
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

/** Returns a non-negative hash. It must never change, because ids of stored files depend on it. */
function hashCode(text?: string | null) {
  let hash = 0;
  for (let index = 0; index < (text?.length ?? 0); index++) hash = (hash * 31 + text!.charCodeAt(index)) | 0;
  return Math.abs(hash);
}

/** Sets the `key` of each item to its position. Copies only items that need a new key, to be fast for long lists. */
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
