import type { CollectorRecord } from './context';
import { createHash, type LoggedRecord, LogStorage, type PersistentStorage } from './LogStorage';

interface TransportOptions {
  /** The longest batch, and how many records start one. */
  limit: number;
  /** How often a batch is tried in all. */
  retryCount: number;
  /** Records wait for a pause of so many ms. */
  retryInterval: number;
}

interface Config {
  options?: Partial<TransportOptions>;
  persistentStorage: PersistentStorage;
  /** Status 200 means that the batch has arrived. */
  dispatch: (records: LoggedRecord[]) => Promise<{ httpStatus: number }>;
  logger: { error: (text: string) => void };
}

/** Keeps records until the service has got them, and sends them in batches. */
export function createAnalyticsTransport({ options: given, persistentStorage, dispatch, logger }: Config) {
  let options: TransportOptions = { limit: 20, retryCount: 5, retryInterval: 1000, ...given };
  const log = LogStorage(persistentStorage);
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isBusy = false;

  /** Of equal records the first one is enough. */
  function withoutRepeats(batch: LoggedRecord[]) {
    const byHash = new Map(batch.toReversed().map((record) => [createHash(record), record]));
    return batch.filter((record) => byHash.get(createHash(record)) === record && !log.wasSent(record));
  }

  async function deliver({ limit, retryCount }: Pick<TransportOptions, 'limit' | 'retryCount'>) {
    if (!retryCount || isBusy) return;
    isBusy = true;
    try {
      await log.loaded;
      const batch = log.getPending().slice(0, limit);
      if (!batch.length) return;
      const posted = withoutRepeats(batch);
      const { httpStatus } = await dispatch(posted);
      if (httpStatus === 200) await log.close(batch, posted);
      else requestDelivery({ limit, retryCount: retryCount - 1 });
    } catch (error) {
      if (error instanceof Error) logger.error('Events sending error');
    } finally {
      isBusy = false;
    }
  }

  function requestDelivery(attempt: Pick<TransportOptions, 'limit' | 'retryCount'> = options) {
    clearTimeout(timer);
    timer = setTimeout(() => void deliver(attempt), options.retryInterval);
  }

  return {
    send(record: CollectorRecord) {
      log.add(record);
      requestDelivery();
    },
    /** Waits until there are enough for a batch. */
    queue(record: CollectorRecord) {
      log.add(record);
      if (log.getPending().length >= options.limit) requestDelivery();
    },
    setOptions: (changes: Partial<TransportOptions>) => void (options = { ...options, ...changes }),
    flush: () => requestDelivery(),
  };
}
