import { getPermissionState } from '../device/permissions';
import { runInOneTab } from '../installed/runInOneTab';
import { createListeners } from '../listeners';
import { AppState } from '../reactNative/appState';
import { deviceStorage } from '../storage/storage';

type RepeatType = 'day' | 'week' | 'minute';

export interface LocalNotification {
  id: string | number;
  title: string;
  message: string;
  /** A date in the past is due at once, or with its next repeat. */
  date: Date;
  repeatType?: RepeatType;
  userInfo?: Record<string, unknown>;
  ignoreInForeground?: boolean;
  visibility?: string;
  allowWhileIdle?: boolean;
  playSound?: boolean;
  channelId?: string;
}

type Stored = Omit<LocalNotification, 'id' | 'date'> & {
  id: string;
  /** The date that was asked for. What repeats has it without a zone: after a journey it comes at the same hour there. */
  start: string;
  /** What was due until then, in ms, has been shown or missed. */
  seen: number;
};
type Shown = Omit<Stored, 'start' | 'seen'> & {
  at: number;
  /** Without the permission nobody sees it. */
  visible: boolean;
};

const minute = 60_000;

const day = 24 * 60 * minute;

const daysBetween: Record<Exclude<RepeatType, 'minute'>, number> = { day: 1, week: 7 };

/** The repeat after this moment, at the first one's time of day. When the clocks leave that out, only this one is late. */
export function getNextRepeatTime(start: number, repeatType: RepeatType, now: number): number {
  if (repeatType === 'minute') return start + (Math.floor((now - start) / minute) + 1) * minute;
  const getRepeat = (count: number) => {
    const date = new Date(start);
    return date.setDate(date.getDate() + count * daysBetween[repeatType]);
  };
  const past = Math.floor((now - start) / (daysBetween[repeatType] * day));
  // A first one that is further away than its next repeat was asked for while the clock ran ahead.
  let count = past < -2 ? past : Math.max(past, 0);
  while (getRepeat(count) <= now) count++;
  return getRepeat(count);
}

const taps =
  createListeners<[notification: { id: string; title: string; message: string; userInfo: Record<string, unknown> }]>();
export const onLocalNotificationTap = taps.add;

const shown: Shown[] = [];
export const getShownNotifications = (): readonly Shown[] => shown;

const toLocalText = (date: Date) =>
  new Date(date.getTime() - date.getTimezoneOffset() * minute).toISOString().slice(0, -1);

/** Read anew each time: another tab may have changed it, even one of an earlier version. */
const getSchedule = () => deviceStorage.get('notifications', [] as (Stored | Earlier)[]).map(renew);

/** When it comes next, or should have come: by the clock and the zone of this moment. */
function getDate({ start, repeatType, seen }: Stored) {
  const first = new Date(start).getTime();
  if (!repeatType) return first;
  const now = Date.now();
  // Reminders of yesterday help nobody.
  const today = new Date(now).setHours(0, -1, 0, 0);
  const hasClockRunAhead = seen > now + minute;
  return getNextRepeatTime(first, repeatType, hasClockRunAhead ? today : Math.max(seen, today));
}

const isDue = (entry: Stored) => getDate(entry) <= Date.now();

let timer: ReturnType<typeof setTimeout> | undefined;

/** Looks at the clock each minute: while a computer sleeps, timers stand still. */
function awaitNext() {
  clearTimeout(timer);
  const schedule = getSchedule();
  if (!schedule.length) return;
  const wait = Math.min(...schedule.map(getDate)) - Date.now();
  timer = setTimeout(() => void showDue(), Math.min(Math.max(wait, 0), minute));
}

function keep(entries: Stored[]) {
  deviceStorage.set('notifications', entries);
  awaitNext();
}

/** Takes these off the schedule, until their next repeat. */
function take(isWanted: (entry: Stored) => boolean) {
  const schedule = getSchedule();
  const taken = schedule.filter(isWanted);
  const seen = Date.now();
  keep(schedule.flatMap((entry) => (!taken.includes(entry) ? entry : entry.repeatType ? { ...entry, seen } : [])));
  return taken;
}

async function showDue() {
  if (!getSchedule().some(isDue)) return awaitNext();
  const due = await runInOneTab('notifications', async () => take(isDue));
  await Promise.all(due.map(show));
}

async function show({ start: _start, seen: _seen, ...entry }: Stored) {
  if (entry.ignoreInForeground && AppState.currentState === 'active') return;
  const visible = (await getPermissionState('notifications')) === 'granted';
  shown.push({ ...entry, at: Date.now(), visible });
  if (visible) await present(entry);
}

async function present({ id, title, message, playSound }: Omit<Stored, 'start' | 'seen'>) {
  const options = { body: message, tag: id, silent: !playSound };
  try {
    const notification = new Notification(title, options);
    notification.addEventListener('click', () => {
      window.focus();
      notification.close();
      tapLocalNotification(id);
    });
  } catch {
    // Browsers on phones leave notifications to the service worker.
    await globalThis.navigator?.serviceWorker
      ?.getRegistration()
      .then((worker) => worker?.showNotification(title, options))
      .catch(() => {});
  }
}

globalThis.navigator?.serviceWorker?.addEventListener('message', ({ data }: MessageEvent<{ tapped?: string }>) => {
  if (data.tapped) tapLocalNotification(data.tapped);
});

/** The user taps a notification that was shown, or one that is still to come. */
export function tapLocalNotification(id: string | number) {
  const entry = [...getSchedule(), ...shown].findLast((candidate) => candidate.id === String(id));
  if (entry) taps.emit({ id: entry.id, title: entry.title, message: entry.message, userInfo: entry.userInfo ?? {} });
}

/** Takes the place of an entry with the same id. */
export function scheduleNotification({ id, date, ...entry }: LocalNotification) {
  const others = getSchedule().filter((other) => other.id !== String(id));
  const start = entry.repeatType ? toLocalText(date) : date.toISOString();
  keep([...others, { ...entry, id: String(id), start, seen: Date.now() }]);
}

export const cancelNotification = (id: string | number) =>
  keep(getSchedule().filter((entry) => entry.id !== String(id)));

/** Each with its next date. */
export const getScheduledNotifications = () =>
  getSchedule().map(({ seen, ...entry }) => ({ ...entry, date: new Date(getDate({ ...entry, seen })) }));

/** Makes an entry due now. */
export async function fireNotification(id: string | number): Promise<void> {
  await Promise.all(take((entry) => entry.id === String(id)).map(show));
}

type Earlier = Omit<Stored, 'start' | 'seen'> & { date: number; start?: number };

/** Earlier versions stored the next date, and not always the one that was asked for. */
function renew(entry: Stored | Earlier): Stored {
  if ('seen' in entry) return entry;
  const { date, start = date, ...others } = entry;
  return { ...others, start: toLocalText(new Date(start)), seen: Math.min(date - 1, Date.now()) };
}

/** Nothing wakes a closed page: what fell due meanwhile is left out. What has just done so, another tab may be about to show. */
take((entry) => getDate(entry) <= Date.now() - minute);

/** Whichever tab is still open shows what others have scheduled. */
globalThis.window?.addEventListener('storage', ({ key }) => key === 'device/notifications' && awaitNext());
