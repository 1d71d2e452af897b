import { startParameters } from './startParameters';

/** A recorded call from the app to the phone. `api` is "<interface>.<method>". */
interface DeviceCall {
  n: number;
  /** Milliseconds since the epoch. */
  at: number;
  api: string;
  args: unknown[];
  result?: unknown;
  error?: unknown;
}

export interface Failure {
  /** Number of calls that fail. */
  times?: number;
  message?: string;
  code?: string | number;
}

const maxCalls = 5000;
const calls: DeviceCall[] = [];
const failures = new Map<string, { remaining: number; error: Error }>();
let count = 0;

/** Returns the latest calls, oldest first. */
export const getDeviceCalls = (): readonly DeviceCall[] => calls;
export const clearDeviceCalls = () => void calls.splice(0);

/** Makes the next calls of a method fail. */
export function failNextDeviceCalls(api: string, { times = 1, message = `${api} failed`, code }: Failure = {}) {
  failures.set(api, { remaining: times, error: Object.assign(new Error(message), code === undefined ? {} : { code }) });
}

startParameters.fail.forEach((api) => failNextDeviceCalls(api));

/** Returns the error if the current call of a method should fail, and reduces the number of calls that still fail. */
export function consumeFailure(api: string): Error | undefined {
  const failure = failures.get(api);
  if (!failure || failure.remaining < 1) return undefined;
  failure.remaining -= 1;
  return failure.error;
}

const maxTextLength = 10_000;

/** Shortens binary data and long texts. Otherwise, the record would contain every file that the app has written. */
function truncate(value: unknown) {
  if (ArrayBuffer.isView(value)) return `${value.byteLength} bytes`;
  return typeof value === 'string' && value.length > maxTextLength ? `${value.slice(0, maxTextLength)}…` : value;
}

/** Records a call. Its `result` or `error` can be added to the returned object later. */
export function recordDeviceCall(api: string, args: unknown[]): DeviceCall {
  const call: DeviceCall = { n: ++count, at: Date.now(), api, args: args.map(truncate) };
  calls.push(call);
  if (calls.length > maxCalls) calls.shift();
  return call;
}

/**
 * Wraps a method, so that its calls are recorded and `failNextDeviceCalls` can make them fail. By default, a failing
 * call rejects. Pass `onFailure` if the method reports errors in another way, such as by a callback or an event.
 */
export function createRecordedMethod<Args extends unknown[], Result>(
  api: string,
  method: (...args: Args) => Result,
  onFailure?: (error: Error, ...args: Args) => unknown,
): (...args: Args) => Result {
  return (...args) => {
    const call = recordDeviceCall(api, args);
    const failure = consumeFailure(api);
    if (failure) {
      call.error = failure;
      return (onFailure ? onFailure(failure, ...args) : Promise.reject(failure)) as Result;
    }
    try {
      const result = method(...args);
      if (result instanceof Promise) {
        result.then(
          (value) => (call.result = truncate(value)),
          (error) => (call.error = error),
        );
      } else {
        call.result = truncate(result);
      }
      return result;
    } catch (error) {
      call.error = error;
      throw error;
    }
  };
}

type Methods = Record<string, (...args: never[]) => unknown>;

/** Applies `createRecordedMethod` to each method of an interface. */
export function createRecordedInterface<Interface extends Methods>(name: string, methods: Interface): Interface {
  const entries = Object.entries(methods) as [string, (...args: unknown[]) => unknown][];
  return Object.fromEntries(
    entries.map(([key, method]) => [key, createRecordedMethod(`${name}.${key}`, method)]),
  ) as unknown as Interface;
}
