import { toFields } from './params';
import type { Call } from './request';

/** How to answer a coming request, by the names of the test controls. */
export type Rule = {
  method?: string;
  /** A whole path, or its beginning and "*". */
  path: string;
  /** Query or form fields that the request must have. */
  where?: Record<string, unknown>;
  /** How many requests it still serves, and how many it lets pass first. */
  times: number;
  skip: number;
  delay_ms?: number;
  status?: number;
  code?: string;
  message?: string;
  body?: string;
  /** Close the connection before or after the work, or after so many bytes of the answer. */
  drop?: 'before' | 'after' | number;
  /** Bytes a second. */
  rate?: number;
};

/** The faults that no request has met yet. */
export const pendingFaults: Rule[] = [];

export const matchesPath = (pattern: string, path: string) =>
  pattern.endsWith('*') ? path.startsWith(pattern.slice(0, -1)) : path === pattern;

/** The oldest rule for this request, which is then used up by one. */
export function takeMatchingFault({ req, var: { query, form } }: Call): Rule | undefined {
  const fields = toFields([...query, ...form]);
  const rule = pendingFaults.find((candidate) => {
    const { method, path, where = {} } = candidate;
    const fits =
      (!method || method.toUpperCase() === req.method) &&
      matchesPath(path, req.path) &&
      Object.entries(where).every(([name, value]) => fields[name] === String(value));
    if (fits && candidate.skip > 0) {
      candidate.skip--;
      return false;
    }
    return fits;
  });
  if (rule && --rule.times <= 0) pendingFaults.splice(pendingFaults.indexOf(rule), 1);
  return rule;
}
