import type { Call, CallName, NotationCalls } from './notation.worker';

type Result<Name extends CallName> = Awaited<ReturnType<NotationCalls[Name]>>;
export type CallNotation = <Name extends CallName>(name: Name, ...args: Parameters<NotationCalls[Name]>) => Promise<Result<Name>>;

/** Milliseconds after which a score that still isn't open was made to hold us up. */
const LONGEST_OPEN = 20_000;

/** Starts the notation worker, and another one when it has died. Calls are answered in their order. */
export function startNotation(): CallNotation {
  const waiting = new Map<number, { resolve: (result: never) => void; reject: (error: Error) => void }>();
  let count = 0;
  let worker = start();

  function start() {
    const started = new Worker(new URL('./notation.worker.ts', import.meta.url), { type: 'module' });
    started.onmessage = ({ data }: MessageEvent<{ id: number; result: never; error?: string }>) => {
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
    const answer = new Promise<never>((resolve, reject) => waiting.set(id, { resolve, reject }));
    worker.postMessage({ id, name, args } satisfies Call);
    if (name !== 'open') return answer;
    const deadline = setTimeout(startAnew, LONGEST_OPEN);
    return answer.finally(() => clearTimeout(deadline));
  };
}
