import { http, type HttpOptions } from '@platform';
import { defaultRequestTimeout } from './endpoints';

/** Any status is an answer. Gives up with "Aborted" when there is none in time. */
export async function fetchWithTimeout(url: string, options: HttpOptions, timeout = defaultRequestTimeout) {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), timeout);
  try {
    return await http.request(url, { ...options, signal: abort.signal });
  } finally {
    clearTimeout(timer);
  }
}
