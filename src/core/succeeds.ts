import { sendMessage } from '@/reporting';

/** Resolves to whether `work` succeeds. Reports the error if you pass a `methodName`. */
export const succeeds = (work: Promise<unknown>, methodName?: string) =>
  work.then(
    () => true,
    (error: unknown) => {
      if (methodName) sendMessage(methodName, error);
      return false;
    },
  );
