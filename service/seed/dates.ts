const day = 24 * 3600;

/** Counted back from the start of the current UTC day, so that ages are the same whenever the service starts. */
export const daysAgo = (days: number) => Math.floor(Date.now() / 1000 / day) * day - Math.round(days * day);
