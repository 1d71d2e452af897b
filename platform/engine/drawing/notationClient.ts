import type { Call, CallName, NotationCalls } from './notation.worker';

type Result<Name extends CallName> = Awaited<ReturnType<NotationCalls[Name]>>;
export type CallNotation = <Name extends CallName>(
  name: Name,
  ...args: Parameters<NotationCalls[Name]>
) => Promise<Result<Name>>;

/** Timeout in ms for work on a score, far more than a slow phone needs. Only a malicious score should reach it. */
const getTimeout = (byteCount: number) => Math.min(120_000, 30_000 + byteCount / 40);

type Message = { startedScoreSize: number } | { id: number; result: never; error?: string; isWorkerBroken?: boolean };

interface PendingCall {
  call: Call;
  resolve: (result: never) => void;
  reject: (error: Error) => void;
}

/**
 * Creates a function that calls the notation worker. If the worker can't start, crashes or takes too long, all waiting
 * calls are rejected. The next call starts a new worker, which reads the last score again.
 */
export function createNotationClient(): CallNotation {
  const pendingCalls = new Map<number, PendingCall>();
  let lastReadCall: Call | undefined;
  let callCount = 0;
  let timer: ReturnType<typeof setTimeout>;
  let worker: Worker | undefined;

  function startWorker() {
    const newWorker = new Worker(new URL('./notation.worker.ts', import.meta.url), { type: 'module' });
    newWorker.onmessage = ({ data }: MessageEvent<Message>) => handleMessage(data);
    newWorker.onerror = () => abortCalls('notation could not start');
    if (lastReadCall) newWorker.postMessage(lastReadCall);
    return newWorker;
  }

  function handleMessage(message: Message) {
    if ('startedScoreSize' in message) {
      clearTimeout(timer);
      timer = setTimeout(() => abortCalls('the score could not be read in time'), getTimeout(message.startedScoreSize));
      return;
    }
    const { id, result, error, isWorkerBroken } = message;
    const pendingCall = pendingCalls.get(id);
    // Keep the timeout when a PDF is done: PDFs are created in parallel, so work on the score may still be running.
    if (pendingCall?.call.name !== 'printPdf') clearTimeout(timer);
    if (error === undefined) {
      if (pendingCall?.call.name === 'read') lastReadCall = pendingCall.call;
      pendingCall?.resolve(result);
    } else if (isWorkerBroken) abortCalls(error);
    else pendingCall?.reject(new Error(error));
    pendingCalls.delete(id);
  }

  function abortCalls(reason: string) {
    clearTimeout(timer);
    worker?.terminate();
    worker = undefined;
    pendingCalls.forEach(({ reject }) => reject(new Error(reason)));
    pendingCalls.clear();
  }

  return (name, ...args) => {
    const call = { id: ++callCount, name, args };
    (worker ??= startWorker()).postMessage(call);
    return new Promise<never>((resolve, reject) => pendingCalls.set(call.id, { call, resolve, reject }));
  };
}
