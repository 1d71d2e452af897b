import { createModuleState } from '@/store';

export type Params = Record<string, unknown>;

export interface CollectorRecord extends Params {
  event: string;
}

export interface CollectorOptions {
  /** Holds events back until `initialize`. */
  lazy?: boolean;
  logger: { log: (prefix: string, ...items: unknown[]) => void; error: (text: string) => void };
  transport: Record<'send' | 'queue', (record: CollectorRecord, channel: string) => void>;
  /** Goes into every record. Without it the parameters that were set by hand do. */
  getParameters?: () => Params;
  getSessionId?: () => string;
  getRealTimeParams?: (event: string) => Params;
}

/** What the parts of the library share. */
export const context: Partial<CollectorOptions> & {
  configured: boolean;
  trackingEnabled: boolean;
  shouldSendLazyEvents: boolean;
  lazyEvents: (() => void)[];
} = { configured: false, trackingEnabled: true, shouldSendLazyEvents: false, lazyEvents: [] };

const LOG_PREFIX = '[RT Analytics]:';

/** The logger comes with the configuration: errors from before it wait here. */
export const { earlyErrors } = createModuleState('device', () => ({ earlyErrors: [] as string[] }));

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

/** Logs an error for each operation that is used before the configuration. The operation runs all the same. */
export const withConfigurationCheck = <Operations extends object>(operations: Operations, channel?: string) =>
  new Proxy(operations, {
    get(target, method) {
      if (!context.configured && method !== 'configure') {
        const place = channel ? `on "${channel}" channel ` : '';
        analyticsLogger.error(`attempt to use method "${String(method)}" ${place}before analytics configuration`);
      }
      return Reflect.get(target, method);
    },
  });
