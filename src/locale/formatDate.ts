import { getCurrentLocaleCode } from './availableLocale';

/** Languages in which dates are written. Users of other languages see dates in English. */
const languages = ['en', 'ru', 'de', 'ja', 'nl', 'it', 'fr'];
const language = languages.find((code) => code === getCurrentLocaleCode()) ?? 'en';

function getMonthName(date: Date) {
  if (language !== 'ru') return date.toLocaleDateString(language, { month: 'long' });
  // In Russian, month names have a different form after a day. The app's dates always have a day.
  const dateParts = new Intl.DateTimeFormat(language, { month: 'long', day: 'numeric' }).formatToParts(date);
  return dateParts.find(({ type }) => type === 'month')!.value;
}

const pad = (value: number, length = 2) => String(value).padStart(length, '0');

const formatters: Record<string, (date: Date) => string> = {
  YYYY: (date) => pad(date.getFullYear(), 4),
  MMMM: getMonthName,
  MM: (date) => pad(date.getMonth() + 1),
  DD: (date) => pad(date.getDate()),
  HH: (date) => pad(date.getHours()),
  mm: (date) => pad(date.getMinutes()),
  ss: (date) => pad(date.getSeconds()),
  SSS: (date) => pad(date.getMilliseconds(), 3),
};

/** Numbers up to this one are times in seconds, larger ones in ms. */
const maxSeconds = 1_000_000_000_000;

function toDate(date: Date | number) {
  if (typeof date !== 'number') return date;
  return new Date(date > maxSeconds ? date : date * 1000);
}

/** Formats a date in local time, for example as "YYYY-MM-DD HH:mm:ss" or "DD MMMM". */
export function formatDate(date: Date | number, format: string) {
  const dateObject = toDate(date);
  // In Japanese, the month comes first, and a suffix follows the day.
  if (language === 'ja' && format === 'DD MMMM')
    return dateObject.toLocaleDateString('ja', { month: 'long', day: 'numeric' });
  const text = format.replaceAll(/YYYY|MMMM|MM|DD|HH|mm|ss|SSS/g, (field) => formatters[field]!(dateObject));
  return text.charAt(0).toUpperCase() + text.slice(1);
}
