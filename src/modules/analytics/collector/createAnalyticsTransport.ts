import type { CollectorRecord } from './context';
import { createHash, type LoggedRecord, LogStorage, type PersistentStorage } from './LogStorage';

interface TransportOptions {
  /** Maximum number of records in a batch. Once this many are waiting, a batch is sent. */
  limit: number;
  /** Maximum number of attempts to send a batch. */
  retryCount: number;
  /** Delay in ms before each attempt. It starts again if more records are to be sent in the meantime. */
  retryInterval: number;
}

interface Config {
  options?: Partial<TransportOptions>;
  persistentStorage: PersistentStorage;
  /** Sends a batch. Resolves to status 200 if the service has received it. */
  dispatch: (records: LoggedRecord[]) => Promise<{ httpStatus: number }>;
  logger: { error: (text: string) => void };
}

/** Sends records in batches, and stores them until the service has received them. */
export function createAnalyticsTransport({ options: initialOptions, persistentStorage, dispatch, logger }: Config) {
  let options: TransportOptions = { limit: 20, retryCount: 5, retryInterval: 1000, ...initialOptions };
  const log = LogStorage(persistentStorage);
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isDelivering = false;

  /** Removes records that equal an earlier one in the batch or one that was already sent. */
  function removeDuplicates(batch: LoggedRecord[]) {
    const firstRecordByHash = new Map(batch.toReversed().map((record) => [createHash(record), record]));
    return batch.filter((record) => firstRecordByHash.get(createHash(record)) === record && !log.wasSent(record));
  }

  async function deliverBatch({ limit, retryCount }: Pick<TransportOptions, 'limit' | 'retryCount'>) {
    if (!retryCount || isDelivering) return;
    isDelivering = true;
    try {
      await log.loaded;
      const batch = log.getPending().slice(0, limit);
      if (!batch.length) return;
      const newRecords = removeDuplicates(batch);
      const { httpStatus } = await dispatch(newRecords);
      if (httpStatus === 200) await log.removeBatch(batch, newRecords);
      else scheduleDelivery({ limit, retryCount: retryCount - 1 });
    } catch (error) {
      if (error instanceof Error) logger.error('Events sending error');
    } finally {
      isDelivering = false;
    }
  }

  function scheduleDelivery(batchOptions: Pick<TransportOptions, 'limit' | 'retryCount'> = options) {
    clearTimeout(timer);
    timer = setTimeout(() => void deliverBatch(batchOptions), options.retryInterval);
  }

  return {
    send(record: CollectorRecord) {
      log.add(record);
      scheduleDelivery();
    },
    /** Adds a record, but only sends a batch if there are enough records for one. */
    queue(record: CollectorRecord) {
      log.add(record);
      if (log.getPending().length >= options.limit) scheduleDelivery();
    },
    setOptions: (changes: Partial<TransportOptions>) => void (options = { ...options, ...changes }),
    flush: () => scheduleDelivery(),
  };
}
