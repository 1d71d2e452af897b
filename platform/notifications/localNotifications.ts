import { getPermissionState } from '../device/permissions';
import { runWithTabLock } from '../installed/runWithTabLock';
import { createListeners } from '../listeners';
import { AppState } from '../reactNative/appState';
import { deviceStorage } from '../storage/storage';

type RepeatType = 'day' | 'week' | 'minute';

export interface LocalNotification {
  id: string | number;
  title: string;
  message: string;
  /** If the date is in the past, the notification is due at once or, if it repeats, at its next time. */
  date: Date;
  repeatType?: RepeatType;
  userInfo?: Record<string, unknown>;
  ignoreInForeground?: boolean;
  visibility?: string;
  allowWhileIdle?: boolean;
  playSound?: boolean;
  channelId?: string;
}

type StoredNotification = Omit<LocalNotification, 'id' | 'date'> & {
  id: string;
  /**
   * The requested date. For a repeating notification, it has no time zone, so that the time of day stays the same when
   * the user travels.
   */
  start: string;
  /** Time in ms. Repeats that were due up to this time have been shown or missed. */
  seen: number;
};
type ShownNotification = Omit<StoredNotification, 'start' | 'seen'> & {
  at: number;
  /** False if the user hasn't allowed notifications. */
  visible: boolean;
};

const minute = 60_000;

const day = 24 * 60 * minute;

const daysBetween: Record<Exclude<RepeatType, 'minute'>, number> = { day: 1, week: 7 };

/**
 * Returns the time of the next repeat after `now`. Daily and weekly repeats keep the time of day of the first one. If
 * daylight saving time skips it on one day, only that day's repeat is late.
 */
export function getNextRepeatTime(start: number, repeatType: RepeatType, now: number): number {
  if (repeatType === 'minute') return start + (Math.floor((now - start) / minute) + 1) * minute;
  const getRepeatTime = (count: number) => {
    const date = new Date(start);
    return date.setDate(date.getDate() + count * daysBetween[repeatType]);
  };
  const elapsedIntervals = Math.floor((now - start) / (daysBetween[repeatType] * day));
  // If the first repeat is more than two intervals away, it was set while the clock was ahead. Count back from there.
  let count = elapsedIntervals < -2 ? elapsedIntervals : Math.max(elapsedIntervals, 0);
  while (getRepeatTime(count) <= now) count++;
  return getRepeatTime(count);
}

const tapListeners =
  createListeners<[notification: { id: string; title: string; message: string; userInfo: Record<string, unknown> }]>();
export const onLocalNotificationTap = tapListeners.add;

const shownNotifications: ShownNotification[] = [];
export const getFiredNotifications = (): readonly ShownNotification[] => shownNotifications;

const toLocalText = (date: Date) =>
  new Date(date.getTime() - date.getTimezoneOffset() * minute).toISOString().slice(0, -1);

/** Reads all scheduled notifications. Doesn't cache them, because other tabs can change them. */
const getSchedule = () =>
  deviceStorage.get('notifications', [] as (StoredNotification | LegacyNotification)[]).map(migrateEntry);

/** Returns when a notification is due next, or was due, by the device's current clock and time zone. */
function getDueTime({ start, repeatType, seen }: StoredNotification) {
  const startTime = new Date(start).getTime();
  if (!repeatType) return startTime;
  const now = Date.now();
  // Skip repeats from before today, which are no longer useful.
  const endOfYesterday = new Date(now).setHours(0, -1, 0, 0);
  const wasClockAhead = seen > now + minute;
  return getNextRepeatTime(startTime, repeatType, wasClockAhead ? endOfYesterday : Math.max(seen, endOfYesterday));
}

const isDue = (entry: StoredNotification) => getDueTime(entry) <= Date.now();

let timer: ReturnType<typeof setTimeout> | undefined;

/** Waits for the next notification. Checks the clock every minute, because timers stop while a computer sleeps. */
function scheduleNextCheck() {
  clearTimeout(timer);
  const schedule = getSchedule();
  if (!schedule.length) return;
  const delay = Math.min(...schedule.map(getDueTime)) - Date.now();
  timer = setTimeout(() => void showDueNotifications(), Math.min(Math.max(delay, 0), minute));
}

function saveSchedule(entries: StoredNotification[]) {
  deviceStorage.set('notifications', entries);
  scheduleNextCheck();
}

/** Removes the matching notifications from the schedule and returns them. Repeating ones stay for their next time. */
function removeFromSchedule(isMatch: (entry: StoredNotification) => boolean) {
  const schedule = getSchedule();
  const matches = schedule.filter(isMatch);
  const now = Date.now();
  saveSchedule(
    schedule.flatMap((entry) => (!matches.includes(entry) ? entry : entry.repeatType ? { ...entry, seen: now } : [])),
  );
  return matches;
}

async function showDueNotifications() {
  if (!getSchedule().some(isDue)) return scheduleNextCheck();
  const dueEntries = await runWithTabLock('notifications', async () => removeFromSchedule(isDue));
  await Promise.all(dueEntries.map(showNotification));
}

async function showNotification({ start: _start, seen: _seen, ...entry }: StoredNotification) {
  if (entry.ignoreInForeground && AppState.currentState === 'active') return;
  const visible = (await getPermissionState('notifications')) === 'granted';
  shownNotifications.push({ ...entry, at: Date.now(), visible });
  if (visible) await displayNotification(entry);
}

async function displayNotification({ id, title, message, playSound }: Omit<StoredNotification, 'start' | 'seen'>) {
  const options = { body: message, tag: id, silent: !playSound };
  try {
    const notification = new Notification(title, options);
    notification.addEventListener('click', () => {
      window.focus();
      notification.close();
      emitLocalNotificationTap(id);
    });
  } catch {
    // In browsers on phones, only the service worker can show notifications.
    await globalThis.navigator?.serviceWorker
      ?.getRegistration()
      .then((worker) => worker?.showNotification(title, options))
      .catch(() => {});
  }
}

globalThis.navigator?.serviceWorker?.addEventListener('message', ({ data }: MessageEvent<{ tapped?: string }>) => {
  if (data.tapped) emitLocalNotificationTap(data.tapped);
});

/** Reports a tap on a notification that was shown or is still scheduled. */
export function emitLocalNotificationTap(id: string | number) {
  const entry = [...getSchedule(), ...shownNotifications].findLast((candidate) => candidate.id === String(id));
  if (entry)
    tapListeners.emit({ id: entry.id, title: entry.title, message: entry.message, userInfo: entry.userInfo ?? {} });
}

/** Schedules a notification. Replaces one with the same id. */
export function scheduleNotification({ id, date, ...entry }: LocalNotification) {
  const otherEntries = getSchedule().filter((other) => other.id !== String(id));
  const start = entry.repeatType ? toLocalText(date) : date.toISOString();
  saveSchedule([...otherEntries, { ...entry, id: String(id), start, seen: Date.now() }]);
}

export const cancelNotification = (id: string | number) =>
  saveSchedule(getSchedule().filter((entry) => entry.id !== String(id)));

/** Returns all scheduled notifications, each with its next date. */
export const getScheduledNotifications = () =>
  getSchedule().map(({ seen, ...entry }) => ({ ...entry, date: new Date(getDueTime({ ...entry, seen })) }));

/** Handles a scheduled notification as if it were due now. */
export async function fireNotification(id: string | number): Promise<void> {
  await Promise.all(removeFromSchedule((entry) => entry.id === String(id)).map(showNotification));
}

type LegacyNotification = Omit<StoredNotification, 'start' | 'seen'> & { date: number; start?: number };

/** Converts an entry of an older app version, which stored the next date, but not always the requested one. */
function migrateEntry(entry: StoredNotification | LegacyNotification): StoredNotification {
  if ('seen' in entry) return entry;
  const { date, start = date, ...rest } = entry;
  return { ...rest, start: toLocalText(new Date(start)), seen: Math.min(date - 1, Date.now()) };
}

/**
 * Skips notifications that were due while the app was closed. Keeps those of the last minute, because another tab may
 * be about to show them.
 */
removeFromSchedule((entry) => getDueTime(entry) <= Date.now() - minute);

/** Updates the timer when another tab changes the schedule, because any open tab can show a notification. */
globalThis.window?.addEventListener('storage', ({ key }) => key === 'device/notifications' && scheduleNextCheck());
