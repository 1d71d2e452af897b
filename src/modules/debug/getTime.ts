/*
 * Formats the current time down to the millisecond, such as "09:05:07.042".
 */
import { formatDate } from '@/locale';

export const getTime = () => formatDate(new Date(), 'HH:mm:ss.SSS');
