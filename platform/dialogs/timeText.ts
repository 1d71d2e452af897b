/** Returns the time of a date as a time input expects it, such as "07:05". */
export const toTimeText = (date: Date) => date.toTimeString().slice(0, 5);

/** Returns the day of `date` at the time `text`, or the day before if daylight saving time skips that time. */
export function getDateAtTime(date: Date, text: string) {
  const [hours, minutes] = text.split(':').map(Number);
  const subtractDays = (days: number) =>
    new Date(date.getFullYear(), date.getMonth(), date.getDate() - days, hours, minutes);
  return toTimeText(subtractDays(0)) === text ? subtractDays(0) : subtractDays(1);
}
