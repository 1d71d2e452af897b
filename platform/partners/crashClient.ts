import { recordedInterface } from '../deviceHooks';

interface CrashClientOptions {
  dsn: string;
  release: string;
  dist: string;
  tracesSampleRate: number;
}

export const CrashClient = recordedInterface('CrashClient', {
  configure: (_options: CrashClientOptions) => {},
  setUser: (_user: { id: string } | null) => {},
  captureMessage: (_text: string, _extra?: object) => {},
  captureException: (_error: unknown, _extra?: object) => {},
  /** Throws where nobody catches. */
  crash() {
    setTimeout(() => {
      throw new Error('Crash on demand');
    });
  },
});
