import { createStateOutsideStore } from '@/store';

export type Params = Record<string, unknown>;

export interface CollectorRecord extends Params {
  event: string;
}

export interface CollectorOptions {
  /** Whether to hold events back until `initialize` is called. */
  lazy?: boolean;
  logger: { log: (prefix: string, ...items: unknown[]) => void; error: (text: string) => void };
  transport: Record<'send' | 'queue', (record: CollectorRecord, channelName: string) => void>;
  /** Returns parameters for every record. Without this function, those from `setUser` and so on are used. */
  getParameters?: () => Params;
  getSessionId?: () => string;
  getRealTimeParams?: (eventTitle: string) => Params;
}

/** State that the files of this library share. */
export const context: Partial<CollectorOptions> & {
  configured: boolean;
  trackingEnabled: boolean;
  shouldSendLazyEvents: boolean;
  lazyEvents: (() => void)[];
} = { configured: false, trackingEnabled: true, shouldSendLazyEvents: false, lazyEvents: [] };

const LOG_PREFIX = '[RT Analytics]:';

/** Errors that wait until `configure` has set the logger. */
export const { earlyErrors } = createStateOutsideStore('device', () => ({ earlyErrors: [] as string[] }));

export const analyticsLogger = {
  log: (...items: unknown[]) => context.logger?.log(LOG_PREFIX, ...items),
  error(text: string) {
    if (context.logger) context.logger.error(`${LOG_PREFIX} ${text}`);
    else earlyErrors.push(text);
  },
  assert(value: unknown, text: string) {
    if (value == null) analyticsLogger.error(text);
  },
  required: (value: unknown, name: string) =>
    analyticsLogger.assert(value, `required parameter "${name}" is not provided.`),
};

/** Logs an error if one of the operations is used before the configuration, but still runs it. */
export const withConfigurationWarning = <Operations extends object>(operations: Operations, channelName?: string) =>
  new Proxy(operations, {
    get(target, method) {
      if (!context.configured && method !== 'configure') {
        const channelText = channelName ? `on "${channelName}" channel ` : '';
        analyticsLogger.error(`attempt to use method "${String(method)}" ${channelText}before analytics configuration`);
      }
      return Reflect.get(target, method);
    },
  });
