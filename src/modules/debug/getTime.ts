const formatTime = (value: number, length: number) => String(value).padStart(length, '0');

/** The time of day: "09:05:03.007". */
export function getTime() {
  const now = new Date();
  const clock = [now.getHours(), now.getMinutes(), now.getSeconds()].map((value) => formatTime(value, 2)).join(':');
  return `${clock}.${formatTime(now.getMilliseconds(), 3)}`;
}
