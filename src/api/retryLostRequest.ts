import { wait } from '@/core';
import { defaultRetryAmount, defaultRetryDelay } from './endpoints';

interface RetryOptions {
  /** Number of retries before `shouldContinue` is called. */
  retry?: number;
  retryDelay?: number;
  /** Called before each further retry. Resolves to whether to retry. */
  shouldContinue?: () => Promise<boolean>;
}

const isLostRequest = (error: unknown) => /Aborted|Network|Retry/.test((error as Error).message);

/** Retries a request if no response arrives. The service may have handled it, so changes need an idempotency key. */
export async function retryLostRequest<Result>(
  send: () => Promise<Result>,
  { retry = defaultRetryAmount, retryDelay = defaultRetryDelay, shouldContinue = async () => false }: RetryOptions = {},
) {
  for (let retriesLeft = retry; ; retriesLeft--) {
    try {
      return await send();
    } catch (error) {
      if (!isLostRequest(error)) throw error;
      if (retriesLeft > 0) await wait(retryDelay);
      else if (!(await shouldContinue())) throw error;
    }
  }
}
