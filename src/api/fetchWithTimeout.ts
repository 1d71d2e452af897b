import { http, type HttpOptions } from '@platform';
import { defaultRequestTimeout } from './endpoints';

/** Sends a request. Resolves even if the status is an error. Rejects with "Aborted" after `timeout` ms without data. */
export const fetchWithTimeout = (url: string, options: HttpOptions, timeout = defaultRequestTimeout) =>
  http.request(url, { ...options, timeout });
