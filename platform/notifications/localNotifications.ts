import { permissionState } from '../device/permissions';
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
  date: number;
  /** The date that was asked for: repeats keep its time of day. Earlier versions didn't store it. */
  start?: number;
};
type Shown = Omit<Stored, 'date' | 'start'> & {
  at: number;
  /** Without the permission nobody sees it. */
  visible: boolean;
};

const minute = 60_000;
const longestTimer = 2 ** 31 - 1;

const daysBetween: Record<Exclude<RepeatType, 'minute'>, number> = { day: 1, week: 7 };

/** The repeat after this moment, at the first one's time of day. When the clocks leave that out, only this one is late. */
export function nextDate(start: number, repeatType: RepeatType, now: number): number {
  if (repeatType === 'minute') return start + (Math.floor((now - start) / minute) + 1) * minute;
  const getRepeat = (count: number) => {
    const date = new Date(start);
    return date.setDate(date.getDate() + count * daysBetween[repeatType]);
  };
  let count = 0;
  while (getRepeat(count) <= now) count++;
  return getRepeat(count);
}

const taps =
  createListeners<[notification: { id: string; title: string; message: string; userInfo: Record<string, unknown> }]>();
export const onLocalNotificationTap = taps.add;

const shown: Shown[] = [];
export const getShownNotifications = (): readonly Shown[] => shown;

/** Read anew each time: another tab may have changed it. */
const getSchedule = () => deviceStorage.get('notifications', [] as Stored[]);
let timer: ReturnType<typeof setTimeout> | undefined;

function awaitNext() {
  clearTimeout(timer);
  const schedule = getSchedule();
  if (!schedule.length) return;
  const wait = Math.min(...schedule.map(({ date }) => date)) - Date.now();
  timer = setTimeout(() => void showDue(), Math.min(Math.max(wait, 0), longestTimer));
}

function keep(entries: Stored[]) {
  deviceStorage.set('notifications', entries);
  awaitNext();
}

/** What stays on the schedule after this moment. */
const upcoming = (entries: Stored[], now: number) =>
  entries.flatMap((entry) => {
    if (entry.date > now) return entry;
    const { date, start = date, repeatType } = entry;
    return repeatType ? { ...entry, start, date: nextDate(start, repeatType, now) } : [];
  });

async function showDue() {
  const now = Date.now();
  const schedule = getSchedule();
  const due = schedule.filter(({ date }) => date <= now);
  keep(upcoming(schedule, now));
  await Promise.all(due.map(show));
}

async function show({ date: _date, start: _start, ...entry }: Stored) {
  if (entry.ignoreInForeground && AppState.currentState === 'active') return;
  const visible = (await permissionState('notifications')) === 'granted';
  shown.push({ ...entry, at: Date.now(), visible });
  if (visible) await present(entry);
}

async function present({ id, title, message, playSound }: Omit<Stored, 'date' | 'start'>) {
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
export function scheduleNotification({ id, date: given, ...entry }: LocalNotification) {
  const others = getSchedule().filter((other) => other.id !== String(id));
  const [start, now] = [given.getTime(), Date.now()];
  const date = entry.repeatType && start <= now ? nextDate(start, entry.repeatType, now) : start;
  keep([...others, { ...entry, id: String(id), start, date }]);
}

export const cancelNotification = (id: string | number) =>
  keep(getSchedule().filter((entry) => entry.id !== String(id)));

/** Each with its next date, and with the one that was asked for. */
export const getScheduledNotifications = () =>
  getSchedule().map(({ date, start = date, ...entry }) => ({ ...entry, date: new Date(date), start: new Date(start) }));

/** Makes an entry due now. */
export async function fireNotification(id: string | number): Promise<void> {
  keep(getSchedule().map((entry) => (entry.id === String(id) ? { ...entry, date: Date.now() } : entry)));
  await showDue();
}

/** Nothing wakes a closed page, and reminders of yesterday help nobody: what fell due meanwhile is left out. */
keep(upcoming(getSchedule(), Date.now()));

/** Whichever tab is still open shows what others have scheduled. */
globalThis.window?.addEventListener('storage', ({ key }) => key === 'device/notifications' && awaitNext());
