import { recordCall, takeFailure } from '../deviceHooks';
import { AppState } from '../reactNative/appState';
import { createIdleTimeout } from './idleTimeout';
import { waitWhilePageUnloads } from './pageUnload';
import { readBody } from './readBody';

export interface HttpOptions extends Pick<RequestInit, 'method' | 'headers' | 'keepalive'> {
  body?: string | FormData | URLSearchParams | Blob | null;
  /** How long nothing may come, in milliseconds: neither the answer nor the next piece of it. */
  timeout?: number;
}

/** Browsers carry no more than this to its end once the page is gone. */
const longestKeptAlive = 60 * 1024;

function sizeOf(body: HttpOptions['body']) {
  if (body instanceof FormData) return Infinity;
  return body instanceof Blob ? body.size : new Blob([String(body ?? '')]).size;
}

/** In the words that the app knows. */
export const createNetworkError = (signal?: AbortSignal | null) =>
  signal?.aborted
    ? Object.assign(new Error('Aborted'), { name: 'AbortError' })
    : new TypeError('Network request failed');

/** The same response, with a body that can be read more than once. */
async function readWhole(response: Response, hear: () => void) {
  const bytes = await readBody(response, hear);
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
  /** Any status is an answer; a lost connection and silence reject. */
  async request(url: string, { timeout, ...options }: HttpOptions = {}): Promise<Response> {
    const { method = 'GET', body } = options;
    const controller = new AbortController();
    const { signal } = controller;
    const silence = createIdleTimeout(timeout, () => controller.abort());
    // Bodies, headers and queries hold passwords and tokens: they stay out of the record.
    const call = recordCall('http.request', [url.replace(/([?&]\w*token=)[^&]*/g, '$1…'), { method }]);
    const keepalive = options.keepalive ?? (AppState.currentState !== 'active' && sizeOf(body) < longestKeptAlive);
    try {
      const failure = takeFailure('http.request');
      if (failure) throw failure;
      const answer = await fetch(url, { ...options, keepalive, signal });
      silence.hear();
      const response = await readWhole(answer, silence.hear);
      call.result = response.status;
      return response;
    } catch {
      await waitWhilePageUnloads();
      call.error = createNetworkError(signal);
      throw call.error;
    } finally {
      silence.end();
    }
  },
};
