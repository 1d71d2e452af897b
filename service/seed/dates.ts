const day = 24 * 3600;

/** Returns a time in Unix seconds, counted from the start of the UTC day, so that ages are the same at any hour. */
export const daysAgo = (days: number) => Math.floor(Date.now() / 1000 / day) * day - Math.round(days * day);
