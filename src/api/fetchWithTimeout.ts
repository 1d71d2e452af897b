import { http, type HttpOptions } from '@platform';
import { defaultRequestTimeout } from './endpoints';

/** Any status is an answer. Gives up with "Aborted" when nothing comes for so long; a long answer may take its time. */
export const fetchWithTimeout = (url: string, options: HttpOptions, timeout = defaultRequestTimeout) =>
  http.request(url, { ...options, timeout });
