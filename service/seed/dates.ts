const day = 24 * 3600;

/** Returns the Unix time this many days before the start of today in UTC, so that ages are the same at any hour. */
export const daysAgo = (days: number) => Math.floor(Date.now() / 1000 / day) * day - Math.round(days * day);
