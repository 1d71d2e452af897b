import type { Call, CallName, NotationCalls } from './notation.worker';

type Result<Name extends CallName> = Awaited<ReturnType<NotationCalls[Name]>>;
export type CallNotation = <Name extends CallName>(
  name: Name,
  ...args: Parameters<NotationCalls[Name]>
) => Promise<Result<Name>>;

/** Milliseconds that work on a score may take, far more than it needs on a slow phone. One that takes longer was made to hold us up. */
const longestFor = (bytes: number) => Math.min(30_000, 10_000 + bytes / 70);

/** Starts the notation worker, and another one when it has died. Calls are answered in their order. */
export function startNotation(): CallNotation {
  const waiting = new Map<number, { resolve: (result: never) => void; reject: (error: Error) => void }>();
  let count = 0;
  let deadline: ReturnType<typeof setTimeout>;
  let worker = start();

  function start() {
    const started = new Worker(new URL('./notation.worker.ts', import.meta.url), { type: 'module' });
    started.onmessage = ({ data }: MessageEvent<{ begun: number } | { id: number; result: never; error?: string }>) => {
      clearTimeout(deadline);
      if ('begun' in data) {
        deadline = setTimeout(startAnew, longestFor(data.begun));
        return;
      }
      const call = waiting.get(data.id);
      waiting.delete(data.id);
      if (data.error === undefined) call?.resolve(data.result);
      else call?.reject(new Error(data.error));
    };
    started.onerror = () => giveUp('notation could not start');
    return started;
  }

  function giveUp(reason: string) {
    waiting.forEach(({ reject }) => reject(new Error(reason)));
    waiting.clear();
  }

  function startAnew() {
    worker.terminate();
    worker = start();
    giveUp('the score could not be read in time');
  }

  return (name, ...args) => {
    const id = ++count;
    worker.postMessage({ id, name, args } satisfies Call);
    return new Promise<never>((resolve, reject) => waiting.set(id, { resolve, reject }));
  };
}
