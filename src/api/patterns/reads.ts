import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { watchPerson } from '@/store';

/** Ask it after every `await`: once it says no, the read changes nothing any more, its spinner included. */
export type IsWanted = () => boolean;
type Read<Result> = (isWanted: IsWanted) => Promise<Result>;

export type Reads = ReturnType<typeof createReads>;

/** The reads that fill one list or one page. The newest wins. The device's own concern whoever is there at their end. */
export function createReads(owner: 'person' | 'device' = 'person') {
  /** Asks whether the read under way still concerns somebody. */
  let isRunning = () => false;
  let number = 0;
  let lastNewest: Promise<unknown> = Promise.resolve();

  async function start<Result>(read: Read<Result>) {
    const own = ++number;
    const isSameUser = watchPerson();
    const isWanted = () => own === number && (owner === 'device' || isSameUser());
    isRunning = isWanted;
    try {
      return await read(isWanted);
    } finally {
      if (isWanted()) isRunning = () => false;
    }
  }

  return {
    /** Takes the place of whatever is under way. */
    newest<Result>(read: Read<Result>) {
      const reading = start(read);
      lastNewest = reading.catch(() => {});
      return reading;
    },
    /** A list tells of its end again and again: nothing happens while a read is under way. */
    nextPage: async <Result>(read: Read<Result>) => {
      // A page that doesn't fill the list is drawn, and asks for the next, a moment before its own read has ended.
      if (isRunning()) await Promise.resolve();
      return isRunning() ? undefined : start(read);
    },
    /** Nobody wants what is under way. */
    drop() {
      number++;
    },
    isRunning: () => isRunning(),
    /** Ends with what `newest` has begun, if that still concerns somebody. */
    untilRead: async () => {
      if (isRunning()) await lastNewest;
    },
  };
}

/** For lists of one kind that the store holds side by side, such as each user's sets. */
export function createReadsByKey<Key>() {
  const all = new Map<Key, Reads>();
  return (key: Key) => {
    const reads = all.get(key) ?? createReads();
    all.set(key, reads);
    return reads;
  };
}

/** The reads of one opening of a screen: their answers are dropped when it closes. */
export function useReads() {
  const [reads] = useState(createReads);
  useEffect(() => () => reads.drop(), [reads]);
  return reads;
}

/**
 * For a screen whose data a thunk puts into the store: how its newest `load` stands. It counts as loading from the
 * first draw on, and as failed when `read` answers false.
 */
export function useLoad(read: Read<unknown>) {
  const reads = useReads();
  const [status, setStatus] = useState<'loading' | 'ended' | 'failed'>('loading');
  const newestRead = useRef(read);
  useLayoutEffect(() => void (newestRead.current = read));

  const load = useCallback(() => {
    void reads.newest(async (isWanted) => {
      setStatus('loading');
      const answer = await newestRead.current(isWanted);
      if (isWanted()) setStatus(answer === false ? 'failed' : 'ended');
    });
  }, [reads]);
  return { load, isLoading: status === 'loading', hasFailed: status === 'failed' };
}
