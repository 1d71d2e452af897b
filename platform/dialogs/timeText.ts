/** "07:05", as a time field shows it. */
export const toTimeText = (date: Date) => date.toTimeString().slice(0, 5);

/** The same day at another time; the day before, when the clocks go forward over that time. */
export function setTimeOfDay(date: Date, text: string) {
  const [hours, minutes] = text.split(':').map(Number);
  const getMoved = (days: number) =>
    new Date(date.getFullYear(), date.getMonth(), date.getDate() - days, hours, minutes);
  return toTimeText(getMoved(0)) === text ? getMoved(0) : getMoved(1);
}
