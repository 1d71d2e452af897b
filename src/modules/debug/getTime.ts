import { formatDate } from '@/modules/analytics/formatDate';

/** The time of day: "09:05:03.007". */
export function getTime() {
  const now = new Date();
  return `${formatDate(now, 'HH:mm:ss')}.${String(now.getMilliseconds()).padStart(3, '0')}`;
}
