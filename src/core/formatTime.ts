const twoDigits = (value: number) => String(Math.trunc(value)).padStart(2, '0');

/** 61.7 is "01:01". Minutes go on beyond an hour. */
export const formatSecondsAsMinutesAndSeconds = (seconds: number) =>
  `${twoDigits(seconds / 60)}:${twoDigits(seconds % 60)}`;

/** The time of day: "07:05". */
export const formatTimeOfDay = (date: Date) => date.toTimeString().slice(0, 5);
