const toTwoDigits = (value: number) => String(Math.trunc(value)).padStart(2, '0');

/** Formats 61.7 as "01:01", and 3725 as "62:05", without hours. */
export const formatSecondsAsMinutesAndSeconds = (seconds: number) =>
  `${toTwoDigits(seconds / 60)}:${toTwoDigits(seconds % 60)}`;

/** Formats the local time on a 24-hour clock, such as "07:05". */
export const formatTimeOfDay = (date: Date) => date.toTimeString().slice(0, 5);
