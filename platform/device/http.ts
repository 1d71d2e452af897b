import { recordCall, takeFailure } from '../deviceHooks';
import { AppState } from '../reactNative/appState';

export interface HttpOptions extends Pick<RequestInit, 'method' | 'headers' | 'signal' | 'keepalive'> {
  body?: string | FormData | URLSearchParams | Blob | null;
}

/** Browsers carry no more than this to its end once the page is gone. */
const longestKeptAlive = 60 * 1024;

function sizeOf(body: HttpOptions['body']) {
  if (body instanceof FormData) return Infinity;
  return body instanceof Blob ? body.size : new Blob([String(body ?? '')]).size;
}

/** In the words that the app knows. */
export const toNetworkError = (signal?: AbortSignal | null) =>
  signal?.aborted
    ? Object.assign(new Error('Aborted'), { name: 'AbortError' })
    : new TypeError('Network request failed');

/** The same response, with a body that can be read more than once. */
async function readWhole(response: Response) {
  const bytes = await response.arrayBuffer();
  const text = async () => new TextDecoder().decode(bytes);
  return Object.assign(response, {
    text,
    json: async (): Promise<unknown> => JSON.parse(await text()),
    arrayBuffer: async () => bytes.slice(0),
    blob: async () => new Blob([bytes], { type: response.headers.get('content-type') ?? '' }),
    clone: () => response,
  });
}

export const http = {
  /** Any status is an answer; a lost connection and an abort reject. */
  async request(url: string, options: HttpOptions = {}): Promise<Response> {
    const { method = 'GET', body, signal } = options;
    // Bodies, headers and queries hold passwords and tokens: they stay out of the record.
    const call = recordCall('http.request', [url.replace(/([?&]\w*token=)[^&]*/g, '$1…'), { method }]);
    const keepalive = options.keepalive ?? (AppState.currentState !== 'active' && sizeOf(body) < longestKeptAlive);
    try {
      const failure = takeFailure('http.request');
      if (failure) throw failure;
      const response = await readWhole(await fetch(url, { ...options, keepalive }));
      call.result = response.status;
      return response;
    } catch {
      call.error = toNetworkError(signal);
      throw call.error;
    }
  },
};
