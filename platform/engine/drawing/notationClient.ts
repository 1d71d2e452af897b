import type { Call, CallName, NotationCalls } from './notation.worker';

type Result<Name extends CallName> = Awaited<ReturnType<NotationCalls[Name]>>;
export type CallNotation = <Name extends CallName>(
  name: Name,
  ...args: Parameters<NotationCalls[Name]>
) => Promise<Result<Name>>;

/** Milliseconds that work on a score may take, far more than it needs on a slow phone. One that takes longer was made to hold us up. */
const longestFor = (bytes: number) => Math.min(30_000, 10_000 + bytes / 70);

type Message = { begun: number } | { id: number; result: never; error?: string; isBroken?: boolean };

/** Calls are answered in their order. A worker that failed is never kept: the next call starts another one. */
export function startNotation(): CallNotation {
  const waiting = new Map<number, { resolve: (result: never) => void; reject: (error: Error) => void }>();
  let count = 0;
  let deadline: ReturnType<typeof setTimeout>;
  let worker: Worker | undefined;

  function start() {
    const started = new Worker(new URL('./notation.worker.ts', import.meta.url), { type: 'module' });
    started.onmessage = ({ data }: MessageEvent<Message>) => hear(data);
    started.onerror = () => giveUp('notation could not start');
    return started;
  }

  function hear(message: Message) {
    clearTimeout(deadline);
    if ('begun' in message) {
      deadline = setTimeout(() => giveUp('the score could not be read in time'), longestFor(message.begun));
      return;
    }
    const { id, result, error, isBroken } = message;
    if (error === undefined) waiting.get(id)?.resolve(result);
    else if (isBroken) giveUp(error);
    else waiting.get(id)?.reject(new Error(error));
    waiting.delete(id);
  }

  function giveUp(reason: string) {
    clearTimeout(deadline);
    worker?.terminate();
    worker = undefined;
    waiting.forEach(({ reject }) => reject(new Error(reason)));
    waiting.clear();
  }

  return (name, ...args) => {
    const id = ++count;
    (worker ??= start()).postMessage({ id, name, args } satisfies Call);
    return new Promise<never>((resolve, reject) => waiting.set(id, { resolve, reject }));
  };
}
