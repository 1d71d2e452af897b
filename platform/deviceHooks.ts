import { startParameters } from './startParameters';

/** One call of the app to the phone. `api` is "<interface>.<method>". */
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
  /** How many calls fail. */
  times?: number;
  message?: string;
  code?: string | number;
}

const keptCalls = 5000;
const calls: DeviceCall[] = [];
const failures = new Map<string, { left: number; error: Error }>();
let count = 0;

/** The newest calls, oldest first. */
export const getCalls = (): readonly DeviceCall[] => calls;
export const clearCalls = () => void calls.splice(0);

/** Makes the next calls of a method fail. */
export function fail(api: string, { times = 1, message = `${api} failed`, code }: Failure = {}) {
  failures.set(api, { left: times, error: Object.assign(new Error(message), code === undefined ? {} : { code }) });
}

startParameters.fail.forEach((api) => fail(api));

/** The error that this call of a method must answer with, if it is to fail. */
export function takeFailure(api: string): Error | undefined {
  const failure = failures.get(api);
  if (!failure || failure.left < 1) return undefined;
  failure.left -= 1;
  return failure.error;
}

const longestText = 10_000;

/** The record would else keep every file that the app has written. */
function abridge(value: unknown) {
  if (ArrayBuffer.isView(value)) return `${value.byteLength} bytes`;
  return typeof value === 'string' && value.length > longestText ? `${value.slice(0, longestText)}…` : value;
}

/** Notes a call down. What comes of it may be written into the answer later. */
export function recordCall(api: string, args: unknown[]): DeviceCall {
  const call: DeviceCall = { n: ++count, at: Date.now(), api, args: args.map(abridge) };
  calls.push(call);
  if (calls.length > keptCalls) calls.shift();
  return call;
}

/**
 * The same method, with its calls on record and open to `fail`. A failing call rejects;
 * a method that reports errors another way (a callback, an event) says how in `failing`.
 */
export function recordedMethod<Args extends unknown[], Result>(
  api: string,
  method: (...args: Args) => Result,
  failing?: (error: Error, ...args: Args) => unknown,
): (...args: Args) => Result {
  return (...args) => {
    const call = recordCall(api, args);
    const failure = takeFailure(api);
    if (failure) {
      call.error = failure;
      return (failing ? failing(failure, ...args) : Promise.reject(failure)) as Result;
    }
    try {
      const result = method(...args);
      if (result instanceof Promise) {
        result.then(
          (value) => (call.result = abridge(value)),
          (error) => (call.error = error),
        );
      } else {
        call.result = abridge(result);
      }
      return result;
    } catch (error) {
      call.error = error;
      throw error;
    }
  };
}

type Methods = Record<string, (...args: never[]) => unknown>;

/** `recorded` for each method of an interface. */
export function recordedInterface<Interface extends Methods>(name: string, methods: Interface): Interface {
  const entries = Object.entries(methods) as [string, (...args: unknown[]) => unknown][];
  return Object.fromEntries(
    entries.map(([key, method]) => [key, recordedMethod(`${name}.${key}`, method)]),
  ) as unknown as Interface;
}
