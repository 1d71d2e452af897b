import { createRecordedInterface } from '../deviceHooks';

interface CrashClientOptions {
  dsn: string;
  release: string;
  dist: string;
  tracesSampleRate: number;
}

export const CrashClient = createRecordedInterface('CrashClient', {
  configure: (_options: CrashClientOptions) => {},
  setUser: (_user: { id: string } | null) => {},
  captureMessage: (_text: string, _extra?: object) => {},
  /** Prints the error while `npm run dev` is running. Otherwise, developers wouldn't see errors that the app catches. */
  captureException(error: unknown, extra?: object) {
    if (import.meta.env.MODE === 'development') console.error(error, extra);
  },
  /** Throws an uncaught error. */
  crash() {
    setTimeout(() => {
      throw new Error('Crash on demand');
    });
  },
});
