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

export const analyticsLogger = {
  log: (...items: unknown[]) => context.logger?.log(LOG_PREFIX, ...items),
  error: (text: string) => context.logger?.error(`${LOG_PREFIX} ${text}`),
  required(value: unknown, name: string) {
    if (value == null) analyticsLogger.error(`required parameter "${name}" is not provided.`);
  },
};
