import { joinRepeatedFields } from './params';
import type { Call } from './request';

/** A fault for a future request, with the fields of `POST /__test/next`. */
export type Fault = {
  method?: string;
  /** A full path, or the start of one followed by "*". */
  path: string;
  /** Query or form fields that the request must have. */
  where?: Record<string, unknown>;
  /** How many more requests get the fault. */
  times: number;
  /** How many matching requests to let through first. */
  skip: number;
  delay_ms?: number;
  status?: number;
  code?: string;
  message?: string;
  /** Sent as a web page if it begins with "<", otherwise as a file. */
  body?: string;
  /** When to close the connection: before or after handling the request, or after this many bytes of the response. */
  drop?: 'before' | 'after' | number;
  /** Speed of the response in bytes per second. */
  rate?: number;
};

/** Prepared faults that aren't used up yet. */
export const pendingFaults: Fault[] = [];

export const matchesPath = (pattern: string, path: string) =>
  pattern.endsWith('*') ? path.startsWith(pattern.slice(0, -1)) : path === pattern;

/** Returns the oldest fault for this request, and counts it as used once. */
export function consumeMatchingFault({ req, var: { query, form } }: Call): Fault | undefined {
  const fields = joinRepeatedFields([...query, ...form]);
  const fault = pendingFaults.find((candidate) => {
    const { method, path, where = {} } = candidate;
    const isMatch =
      (!method || method.toUpperCase() === req.method) &&
      matchesPath(path, req.path) &&
      Object.entries(where).every(([name, value]) => fields[name] === String(value));
    if (isMatch && candidate.skip > 0) {
      candidate.skip--;
      return false;
    }
    return isMatch;
  });
  if (fault && --fault.times <= 0) pendingFaults.splice(pendingFaults.indexOf(fault), 1);
  return fault;
}
