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
  captureException: (_error: unknown, _extra?: object) => {},
  /** Throws an uncaught error. */
  crash() {
    setTimeout(() => {
      throw new Error('Crash on demand');
    });
  },
});
