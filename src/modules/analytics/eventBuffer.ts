import { http, NetInfo, coerceStoredValue } from '@platform';
import { apiConstants, apiEndpoints, buildHeaders, readReply, statusCodeOk } from '@/api';
import { appVersionText, asyncStorage, device, wait } from '@/core';
import { formatDate, getAvailableLocale } from '@/locale';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { createModuleState } from '@/store';
import { analyticsServices } from './analyticsServices';
import { type CollectorRules, defaultCollectorSettings, type TrackerReply } from './collectorSettings';
import { appSource, deviceClass, getTimeZoneOffset, systemName } from './eventFields';

interface ChannelRecord extends Record<string, unknown> {
  /** The channel's name. */
  type: string;
}

const { PUSH_CLICKED, PUSH_DELIVERED } = AnalyticsEvents;

const buffer = createModuleState('device', () => ({
  settings: defaultCollectorSettings,
  /** From the device's clock to the service's, in ms. */
  clockOffset: 0,
  /** Written over every record, once they are known. */
  commonFields: {},
  /** Records wait here, oldest first, until the service has accepted them. */
  queue: [] as ChannelRecord[],
  /** The batch that is on its way. */
  inFlight: new Set<ChannelRecord>(),
  /** Until the stored records are in the queue, writing it would wipe them. */
  isLoaded: false,
  rounds: undefined as ReturnType<typeof setInterval> | undefined,
  runRound: () => {},
}));

const queueKey = '@rtEvents';
const migratedKey = '@rtEventsMigrated';
const olderKeys = ['Course', 'Score', 'Monetization', 'PushNotification', 'UserSession', 'View'].map(
  (name) => `@rt${name}Events`,
);
const longestQueue = 1000;
/** The same event of a course counts once in so many seconds. */
const repeatWindow = 4;
const longestWait = 2000;

/** The oldest records make room for the newest. */
function dropSurplus() {
  while (buffer.queue.length > longestQueue) {
    const oldest = buffer.queue.findIndex((record) => !buffer.inFlight.has(record));
    buffer.queue.splice(oldest, 1);
  }
}

async function readRecords(key: string) {
  return coerceStoredValue([] as ChannelRecord[], JSON.parse((await asyncStorage.getItem(key)) ?? '[]'), key);
}

/** Earlier versions had a queue for each channel. They are read once, and count only when there is no queue of today. */
async function readStoredQueue() {
  const stored = await asyncStorage.getItem(queueKey);
  const older: ChannelRecord[] = [];
  if (!(await asyncStorage.getItem(migratedKey))) {
    for (const key of olderKeys) older.push(...(await readRecords(key)));
    await asyncStorage.setItem(migratedKey, '1');
  }
  return stored === null ? older : readRecords(queueKey);
}

async function loadQueue() {
  try {
    buffer.queue = [...(await readStoredQueue()), ...buffer.queue];
    dropSurplus();
  } catch {
    // What can't be read is lost; the next accepted batch puts a good queue in its place.
  }
  buffer.isLoaded = true;
}

async function storeQueue() {
  if (!buffer.isLoaded) return;
  // Without room for the new queue the old one must go too: it holds what the service has got.
  await asyncStorage.setItem(queueKey, JSON.stringify(buffer.queue)).catch(() => asyncStorage.removeItem(queueKey));
}

async function loadSettings() {
  const { type: connection } = await NetInfo.fetch();
  const response = await http.request(apiConstants.apiProdUrl + apiEndpoints.analyticsTrackerEndpoint, {
    headers: await buildHeaders(),
  });
  if (response.status === statusCodeOk) {
    buffer.settings = await readReply<TrackerReply>(response, ['time']);
    buffer.clockOffset = buffer.settings.time - Date.now();
  }
  buffer.commonFields = {
    source: appSource,
    platform: deviceClass,
    app_version: appVersionText,
    os: systemName,
    os_version: device.systemVersion,
    connection,
    country: buffer.settings.country,
    lang: getAvailableLocale(),
    device_manufacturer: device.deviceManufacturer,
    device_model: device.model,
  };
}

/** A slot for what else goes up to the service from time to time. */
export const setPeriodicTask = (task: () => void) => void (buffer.runRound = task);

/** Brings back what the last run left, asks the service how it wants its events, and sends them from time to time. */
export async function initRTLogging() {
  if (!buffer.isLoaded) await loadQueue();
  const loading = loadSettings().catch(() => {});
  await Promise.race([loading, wait(longestWait)]);

  const { enabled, buffer_interval: interval = 0 } = buffer.settings.rt_analytics ?? {};
  clearInterval(buffer.rounds);
  if (!enabled || interval <= 0) return;
  buffer.rounds = setInterval(() => {
    buffer.runRound();
    void sendEvents();
  }, interval * 1000);
}

function stamp(record: ChannelRecord): ChannelRecord {
  const now = Date.now();
  const serverTime = Math.round((now + buffer.clockOffset) / 1000);
  return {
    ...record,
    ...buffer.commonFields,
    date: Math.floor(now / 1000),
    datetime: serverTime,
    datetime_client: serverTime,
    datetime_device: formatDate(now, 'YYYY-MM-DD HH:mm:ss'),
    datetime_client_offset: getTimeZoneOffset(),
    uniq_id: record['device_id'],
  };
}

const secondsBetween = (from: ChannelRecord, to: ChannelRecord) =>
  Number(to['datetime_client']) - Number(from['datetime_client']);

function isBatchDue(title: string, rules: CollectorRules) {
  const waiting = buffer.queue.filter((record) => !buffer.inFlight.has(record));
  const count = (field: string, value: string) => waiting.filter((record) => record[field] === value).length;
  return (
    waiting.length >= rules.buffer_size ||
    count('type', 'kv_monetization') >= rules.buffer_size_monetization ||
    count('event', PUSH_DELIVERED) >= rules.buffer_size_push_notifications ||
    count('type', 'kv_user_session') >= rules.buffer_size_push_notifications ||
    rules.flush_triggers.includes(title)
  );
}

function enqueue(title: string, given: ChannelRecord) {
  const rules = buffer.settings.rt_analytics;
  if (!rules?.enabled) return;
  const record = stamp(given);

  const isCourseEvent = record.type === 'kv_courses';
  const last = isCourseEvent && buffer.queue.findLast(({ type }) => type === record.type);
  if (last && last['event'] === record['event'] && secondsBetween(last, record) < repeatWindow) return;

  buffer.queue.push(record);
  dropSurplus();
  const isFirstOfCourses = isCourseEvent && !last;
  if (!isFirstOfCourses && isBatchDue(title, rules)) void sendEvents();
}

/** Puts a record into the queue. It never fails: whoever reports has other things to do. */
export function addEvent(title: string, record: ChannelRecord) {
  try {
    enqueue(title, record);
  } catch (error) {
    if (title === PUSH_DELIVERED || title === PUSH_CLICKED) sendMessage('reportPushEvent', error);
  }
}

/** Sends one batch, unless one is on its way. What isn't accepted stays for the next. */
export async function sendEvents() {
  const rules = buffer.settings.rt_analytics;
  if (!rules?.enabled || !buffer.queue.length || buffer.inFlight.size) return;
  const batch = buffer.queue.slice(0, rules.buffer_size);
  buffer.inFlight = new Set(batch);
  try {
    const { status } = await analyticsServices.sendRecords(
      batch.map((record) => ({ ...record, _type: record.type, pending: true })),
    );
    if (status === statusCodeOk) {
      buffer.queue = buffer.queue.filter((record) => !buffer.inFlight.has(record));
      await storeQueue();
    } else {
      reportEvent('Dev: RT send events failure status', { value: status });
    }
  } catch {
    // The network is gone; the records wait.
  } finally {
    buffer.inFlight = new Set();
  }
}
