/*
 * Connects the batching transport to the analytics service and to persistent storage. A failed
 * request is reported and becomes status 0, which makes the transport schedule another attempt
 * while any are left.
 */
import { sendMessage } from '@/reporting';
import { analyticsServices } from '../analyticsServices';
import type { CollectorSettings } from '../collectorSettings';
import { createAnalyticsTransport } from './createAnalyticsTransport';
import { createPersistentStorage, type LoggedRecord } from './LogStorage';

/** Sends a batch. Any response means that the service has received it, even one with an error status. */
async function dispatch(records: LoggedRecord[]) {
  try {
    await analyticsServices.sendRecords(records);
    return { httpStatus: 200 };
  } catch (error) {
    sendMessage('send analytics events', error);
    return { httpStatus: 0 };
  }
}

const { setOptions, ...baseTransport } = createAnalyticsTransport({
  persistentStorage: createPersistentStorage('analytics_storage'),
  dispatch,
  logger: { error: () => {} },
});

export const transport = {
  ...baseTransport,
  setOptions({ buffer_size, retry_count, retry_interval }: Partial<CollectorSettings>) {
    // Leaves out settings that are undefined. They would otherwise overwrite the current options
    // when the transport spreads the changes over them.
    setOptions({
      ...(buffer_size !== undefined && { limit: buffer_size }),
      ...(retry_count !== undefined && { retryCount: retry_count }),
      ...(retry_interval !== undefined && { retryInterval: retry_interval }),
    });
  },
};
