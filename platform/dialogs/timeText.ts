/** "07:05", as a time field shows it. */
export const toTimeText = (date: Date) => date.toTimeString().slice(0, 5);

/** The same day at another time. */
export function atTime(date: Date, text: string) {
  const [hours = 0, minutes = 0] = text.split(':').map(Number);
  const moved = new Date(date);
  moved.setHours(hours, minutes, 0, 0);
  return moved;
}
