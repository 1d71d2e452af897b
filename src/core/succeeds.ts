import { sendMessage } from '@/reporting';

/** For work whose failure only matters as a no. With a name the failure is reported. */
export const succeeds = (work: Promise<unknown>, methodName?: string) =>
  work.then(
    () => true,
    (error: unknown) => {
      if (methodName) sendMessage(methodName, error);
      return false;
    },
  );
