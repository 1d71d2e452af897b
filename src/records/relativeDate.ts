/**
 * Turns a Unix time in seconds into a text relative to now. The calendar day is compared before
 * the age is used, so 23:59 is "yesterday" ten minutes later. Older dates get a number of days
 * within the current month, and otherwise a date.
 */
const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

const isSameDay = (a: Date, b: Date) => a.toDateString() === b.toDateString();

const english = {
  justNow: () => 'just now',
  minutesAgo: (minutes: number) => `${minutes} minutes ago`,
  hoursAgo: (hours: number) => `${hours} hours ago`,
  todayAt: (time: string) => `today at ${time}`,
  yesterdayAt: (time: string) => `yesterday at ${time}`,
  daysAgo: (days: number) => `${days} days ago`,
};

/** Describes a past time in the device's time zone, as in "yesterday at 21:05". Names of months are always English. */
export function formatDate(seconds: number, labels = english) {
  const date = new Date(seconds * 1000);
  const now = new Date();
  // On the first of a month, the day is 0, which `Date` resolves to the last day of the previous
  // month.
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1);
  const age = now.getTime() - date.getTime();
  const time = `${date.getHours()}:${String(date.getMinutes()).padStart(2, '0')}`;

  // Without this check, a time shortly after the next midnight would reach `daysAgo` and give "0
  // days ago".
  if (age < 0) return labels.justNow();
  if (isSameDay(date, now)) {
    if (age < 2 * MINUTE) return labels.justNow();
    if (age < HOUR) return labels.minutesAgo(Math.trunc(age / MINUTE));
    if (age < 23 * HOUR) return labels.hoursAgo(Math.trunc(age / HOUR));
    return labels.todayAt(time);
  }
  if (isSameDay(date, yesterday)) return labels.yesterdayAt(time);

  const isThisYear = date.getFullYear() === now.getFullYear();
  if (isThisYear && date.getMonth() === now.getMonth()) return labels.daysAgo(Math.trunc(age / DAY));
  return date.toLocaleDateString('en-US', { month: 'long', day: 'numeric', year: isThisYear ? undefined : 'numeric' });
}
