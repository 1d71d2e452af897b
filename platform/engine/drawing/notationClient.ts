import type { Call, CallName, NotationCalls } from './notation.worker';

type Result<Name extends CallName> = Awaited<ReturnType<NotationCalls[Name]>>;
export type CallNotation = <Name extends CallName>(
  name: Name,
  ...args: Parameters<NotationCalls[Name]>
) => Promise<Result<Name>>;

/** Timeout in ms for work on a score, far more than a slow phone needs. Only a malicious score should reach it. */
const longestFor = (bytes: number) => Math.min(120_000, 30_000 + bytes / 40);

type Message = { begun: number } | { id: number; result: never; error?: string; isBroken?: boolean };

interface Waiting {
  call: Call;
  resolve: (result: never) => void;
  reject: (error: Error) => void;
}

/**
 * Creates a function that calls the notation worker. If the worker can't start, crashes or takes too long, all waiting
 * calls are rejected. The next call starts a new worker, which reads the last score again.
 */
export function createNotationClient(): CallNotation {
  const waiting = new Map<number, Waiting>();
  let lastRead: Call | undefined;
  let count = 0;
  let deadline: ReturnType<typeof setTimeout>;
  let worker: Worker | undefined;

  function start() {
    const started = new Worker(new URL('./notation.worker.ts', import.meta.url), { type: 'module' });
    started.onmessage = ({ data }: MessageEvent<Message>) => hear(data);
    started.onerror = () => giveUp('notation could not start');
    if (lastRead) started.postMessage(lastRead);
    return started;
  }

  function hear(message: Message) {
    if ('begun' in message) {
      clearTimeout(deadline);
      deadline = setTimeout(() => giveUp('the score could not be read in time'), longestFor(message.begun));
      return;
    }
    const { id, result, error, isBroken } = message;
    const answered = waiting.get(id);
    // Keep the timeout when a PDF is done: PDFs are created in parallel, so work on the score may still be running.
    if (answered?.call.name !== 'printPdf') clearTimeout(deadline);
    if (error === undefined) {
      if (answered?.call.name === 'read') lastRead = answered.call;
      answered?.resolve(result);
    } else if (isBroken) giveUp(error);
    else answered?.reject(new Error(error));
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
    const call = { id: ++count, name, args };
    (worker ??= start()).postMessage(call);
    return new Promise<never>((resolve, reject) => waiting.set(call.id, { call, resolve, reject }));
  };
}
