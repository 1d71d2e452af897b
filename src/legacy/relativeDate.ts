/**
 * Turns a Unix time in seconds into an English phrase, from minutes and hours for today, through
 * yesterday and days within this month, to a month and day, with the year if it isn't the current
 * one. The order of the checks matters, as later ones rely on earlier ones having returned.
 */
const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

const MONTHS = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
];

const isSameDay = (a: Date, b: Date) => a.toDateString() === b.toDateString();

/** When something was written, as people say it; days are those of the device's calendar. The same in every language. */
export function formatDate(seconds: number) {
  const date = new Date(seconds * 1000);
  const now = new Date();
  // Day 0 rolls back to the previous month's last day, so this also works on the first.
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1);
  const age = now.getTime() - date.getTime();
  const time = `${date.getHours()}:${String(date.getMinutes()).padStart(2, '0')}`;

  if (age < 0) return 'just now';
  if (isSameDay(date, now)) {
    if (age < 2 * MINUTE) return 'just now';
    if (age < HOUR) return `${Math.trunc(age / MINUTE)} minutes ago`;
    if (age < 23 * HOUR) return `${Math.trunc(age / HOUR)} hours ago`;
    return `today in ${time}`;
  }
  if (isSameDay(date, yesterday)) return `yesterday in ${time}`;

  const isThisYear = date.getFullYear() === now.getFullYear();
  if (isThisYear && date.getMonth() === now.getMonth()) return `${Math.trunc(age / DAY)} days ago`;
  const day = `${MONTHS[date.getMonth()]} ${date.getDate()}`;
  return isThisYear ? day : `${day}, ${date.getFullYear()}`;
}
