import { translate } from '@/locale';
import { formatDate } from '@/records/relativeDate';

/** Returns the date of a review in the app's language, such as "5 minutes ago". */
export const formatCommentsDate = (seconds: number) =>
  formatDate(seconds, {
    justNow: () => translate('date.just_now'),
    minutesAgo: (minutes) => translate('date.minutes_ago', { minutes }),
    hoursAgo: (hours) => translate('date.hours_ago', { hours }),
    todayAt: (time) => translate('date.today_in', { time }),
    yesterdayAt: (time) => translate('date.yesterday_in', { time }),
    daysAgo: (days) => translate('date.days_ago', { days }),
  });
