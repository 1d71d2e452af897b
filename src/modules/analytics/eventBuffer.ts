import { http, NetInfo, repairStoredValue } from '@platform';
import { apiConstants, apiEndpoints, buildHeaders, readReply, statusCodeOk } from '@/api';
import { appVersionText, asyncStorage, device, wait } from '@/core';
import { formatDate, getAvailableLocale } from '@/locale';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { createStateOutsideStore } from '@/store';
import { analyticsServices } from './analyticsServices';
import { type CollectorSettings, defaultTrackerReply, type TrackerReply } from './collectorSettings';
import { appSource, deviceClass, getTimeZoneOffset, systemName } from './eventFields';
import { updateRecentlyScores } from './viewUpload';

interface ChannelRecord extends Record<string, unknown> {
  /** The channel's name. */
  type: string;
}

const { PUSH_CLICKED, PUSH_DELIVERED } = AnalyticsEvents;

const buffer = createStateOutsideStore('device', () => ({
  settings: defaultTrackerReply,
  /** Time in ms by which the service's clock is ahead of the device's. */
  clockOffset: 0,
  /** Fields added to every record, replacing any of the same name. Empty until `loadSettings` has succeeded. */
  commonFields: {},
  /** Records that the service hasn't accepted yet, oldest first. */
  queue: [] as ChannelRecord[],
  /** The queue after the last accepted batch. Only these records are stored. */
  storedQueue: [] as ChannelRecord[],
  /** The batch that is being sent. */
  inFlight: new Set<ChannelRecord>(),
  /** Whether the stored records have been added to the queue. Before that, storing the queue would delete them. */
  isLoaded: false,
  sendTimer: undefined as ReturnType<typeof setInterval> | undefined,
}));

const queueKey = '@rtEvents';
const migratedKey = '@rtEventsMigrated';
const legacyKeys = ['Course', 'Score', 'Monetization', 'PushNotification', 'UserSession', 'View'].map(
  (name) => `@rt${name}Events`,
);
const maxQueueLength = 1000;
/** Time in seconds within which a repeated course event is ignored. */
const repeatWindow = 4;
const settingsTimeout = 2000;

async function readRecords(key: string) {
  return repairStoredValue([] as ChannelRecord[], JSON.parse((await asyncStorage.getItem(key)) ?? '[]'), key);
}

/** Reads the stored queue. If there's none at the first start, returns the events that older versions stored. */
async function readStoredQueue() {
  const queueText = await asyncStorage.getItem(queueKey);
  const legacyRecords: ChannelRecord[] = [];
  if (!(await asyncStorage.getItem(migratedKey))) {
    for (const key of legacyKeys) legacyRecords.push(...(await readRecords(key)));
    await asyncStorage.setItem(migratedKey, '1');
  }
  return queueText === null ? legacyRecords : readRecords(queueKey);
}

async function loadQueue() {
  try {
    buffer.storedQueue = await readStoredQueue();
    buffer.queue = [...buffer.storedQueue, ...buffer.queue].slice(-maxQueueLength);
  } catch {
    // Ignore a damaged queue. It's overwritten when the next batch is sent.
  }
  buffer.isLoaded = true;
}

/** Leaves out the batch that is being sent. Otherwise, it would be sent again if the page closed before the response. */
async function storeQueue() {
  if (!buffer.isLoaded) return;
  const records = buffer.storedQueue.filter((record) => !buffer.inFlight.has(record));
  // If there's no room, delete the stored queue. Otherwise, records in it that were already sent would be sent again.
  await asyncStorage.setItem(queueKey, JSON.stringify(records)).catch(() => asyncStorage.removeItem(queueKey));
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

/** Loads the stored events and the service's settings. Then sends score views and waiting events at regular intervals. */
export async function initRTLogging() {
  if (!buffer.isLoaded) await loadQueue();
  const settingsRequest = loadSettings().catch(() => {});
  await Promise.race([settingsRequest, wait(settingsTimeout)]);

  const { enabled, buffer_interval: interval = 0 } = buffer.settings.rt_analytics ?? {};
  clearInterval(buffer.sendTimer);
  if (!enabled || interval <= 0) return;
  buffer.sendTimer = setInterval(() => {
    void updateRecentlyScores();
    void sendEvents();
  }, interval * 1000);
}

function addCommonFields(record: ChannelRecord): ChannelRecord {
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

const getSecondsBetween = (from: ChannelRecord, to: ChannelRecord) =>
  Number(to['datetime_client']) - Number(from['datetime_client']);

function isBatchDue(title: string, settings: CollectorSettings) {
  const pendingRecords = buffer.queue.filter((record) => !buffer.inFlight.has(record));
  const countRecords = (field: string, value: string) =>
    pendingRecords.filter((record) => record[field] === value).length;
  return (
    pendingRecords.length >= settings.buffer_size ||
    countRecords('type', 'kv_monetization') >= settings.buffer_size_monetization ||
    countRecords('event', PUSH_DELIVERED) >= settings.buffer_size_push_notifications ||
    countRecords('type', 'kv_user_session') >= settings.buffer_size_push_notifications ||
    settings.flush_triggers.includes(title)
  );
}

function enqueueRecord(title: string, rawRecord: ChannelRecord) {
  const settings = buffer.settings.rt_analytics;
  if (!settings?.enabled) return;
  const record = addCommonFields(rawRecord);

  const isCourseEvent = record.type === 'kv_courses';
  const lastCourseEvent = isCourseEvent && buffer.queue.findLast(({ type }) => type === record.type);
  if (
    lastCourseEvent &&
    lastCourseEvent['event'] === record['event'] &&
    getSecondsBetween(lastCourseEvent, record) < repeatWindow
  )
    return;

  buffer.queue = [...buffer.queue, record].slice(-maxQueueLength);
  const isFirstCourseEvent = isCourseEvent && !lastCourseEvent;
  if (!isFirstCourseEvent && isBatchDue(title, settings)) void sendEvents();
}

/** Adds a record to the queue, and sends a batch if one is due. Never throws. */
export function addEvent(title: string, record: ChannelRecord) {
  try {
    enqueueRecord(title, record);
  } catch (error) {
    if (title === PUSH_DELIVERED || title === PUSH_CLICKED) sendMessage('reportPushEvent', error);
  }
}

/** Sends a batch, unless one is being sent already. If the service doesn't accept it, its records stay in the queue. */
export async function sendEvents() {
  const settings = buffer.settings.rt_analytics;
  if (!settings?.enabled || !buffer.queue.length || buffer.inFlight.size) return;
  const batch = buffer.queue.slice(0, settings.buffer_size);
  buffer.inFlight = new Set(batch);
  void storeQueue();
  try {
    const { status } = await analyticsServices.sendRecords(
      batch.map((record) => ({ ...record, _type: record.type, pending: true })),
    );
    if (status === statusCodeOk) {
      buffer.queue = buffer.queue.filter((record) => !buffer.inFlight.has(record));
      buffer.storedQueue = buffer.queue;
    } else {
      reportEvent('Dev: RT send events failure status', { value: status });
    }
  } catch {
    // The records stay in the queue.
  } finally {
    buffer.inFlight = new Set();
    await storeQueue();
  }
}
