import { wait } from '@/core';
import { defaultRetryAmount, defaultRetryDelay } from './endpoints';

interface Patience {
  /** How often it is sent again without a question. */
  retry?: number;
  retryDelay?: number;
  /** Is asked after that, each time. */
  shouldGoOn?: () => Promise<boolean>;
}

const isLost = (error: unknown) => /Aborted|Network|Retry/.test((error as Error).message);

/** Sends again what got no answer: it was lost on its way there or back, or is late. */
export async function repeatLost<Answer>(
  send: () => Promise<Answer>,
  { retry = defaultRetryAmount, retryDelay = defaultRetryDelay, shouldGoOn = async () => false }: Patience = {},
) {
  for (let retriesLeft = retry; ; retriesLeft--) {
    try {
      return await send();
    } catch (error) {
      if (!isLost(error)) throw error;
      if (retriesLeft > 0) await wait(retryDelay);
      else if (!(await shouldGoOn())) throw error;
    }
  }
}
