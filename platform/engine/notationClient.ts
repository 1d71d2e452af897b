import type { Call, CallName, NotationCalls } from './notation.worker';

type Result<Name extends CallName> = Awaited<ReturnType<NotationCalls[Name]>>;
export type CallNotation = <Name extends CallName>(name: Name, ...args: Parameters<NotationCalls[Name]>) => Promise<Result<Name>>;

/** Starts the notation worker. Calls are answered in their order. */
export function startNotation(): CallNotation {
  const worker = new Worker(new URL('./notation.worker.ts', import.meta.url), { type: 'module' });
  const waiting = new Map<number, { resolve: (result: never) => void; reject: (error: Error) => void }>();
  let count = 0;
  worker.onmessage = ({ data }: MessageEvent<{ id: number; result: never; error?: string }>) => {
    const call = waiting.get(data.id);
    waiting.delete(data.id);
    if (data.error === undefined) call?.resolve(data.result);
    else call?.reject(new Error(data.error));
  };
  worker.onerror = () => {
    waiting.forEach(({ reject }) => reject(new Error('notation could not start')));
    waiting.clear();
  };
  return (name, ...args) =>
    new Promise((resolve, reject) => {
      const id = ++count;
      waiting.set(id, { resolve, reject });
      worker.postMessage({ id, name, args } satisfies Call);
    });
}
