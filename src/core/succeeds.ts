import { sendMessage } from '@/reporting';

/** Resolves to whether `promise` succeeds. Reports the error if you pass a `methodName`. */
export const succeeds = (promise: Promise<unknown>, methodName?: string) =>
  promise.then(
    () => true,
    (error: unknown) => {
      if (methodName) sendMessage(methodName, error);
      return false;
    },
  );
