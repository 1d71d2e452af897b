import { recordDeviceCall, consumeFailure } from '../deviceHooks';
import { AppState } from '../reactNative/appState';
import { waitWhilePageUnloads } from './pageUnload';
import { readResponseBody } from './readResponseBody';
import { createStallTimeout } from './stallTimeout';

export interface HttpOptions extends Pick<RequestInit, 'method' | 'headers' | 'keepalive'> {
  body?: string | FormData | URLSearchParams | Blob | null;
  /** Maximum time in ms without any data from the server. The whole request can take longer. */
  timeout?: number;
}

/** Maximum size in bytes of a request that outlives the page. Browsers don't allow much more. */
const maxKeepaliveSize = 60 * 1024;

function getBodySize(body: HttpOptions['body']) {
  if (body instanceof FormData) return Infinity;
  return body instanceof Blob ? body.size : new Blob([String(body ?? '')]).size;
}

/** Creates the error that React Native throws for a failed or aborted request. Browsers use other messages. */
export const createNetworkError = (signal?: AbortSignal | null) =>
  signal?.aborted
    ? Object.assign(new Error('Aborted'), { name: 'AbortError' })
    : new TypeError('Network request failed');

/** Returns the same response, with a body that can be read more than once. */
async function bufferResponse(response: Response, onChunk: () => void) {
  const bytes = await readResponseBody(response, onChunk);
  const readText = async () => new TextDecoder().decode(bytes);
  return Object.assign(response, {
    text: readText,
    json: async (): Promise<unknown> => JSON.parse(await readText()),
    arrayBuffer: async () => bytes.slice(0),
    blob: async () => new Blob([bytes], { type: response.headers.get('content-type') ?? '' }),
    clone: () => response,
  });
}

export const http = {
  /** Resolves for any HTTP status. Rejects if the connection fails or times out. */
  async request(url: string, { timeout, ...options }: HttpOptions = {}): Promise<Response> {
    const { method = 'GET', body } = options;
    const controller = new AbortController();
    const { signal } = controller;
    const stallTimeout = createStallTimeout(timeout, () => controller.abort());
    // Don't record bodies, headers and tokens: they can contain passwords or give access to the account.
    const call = recordDeviceCall('http.request', [url.replace(/([?&]\w*token=)[^&]*/g, '$1…'), { method }]);
    const keepalive = options.keepalive ?? (AppState.currentState !== 'active' && getBodySize(body) < maxKeepaliveSize);
    try {
      const failure = consumeFailure('http.request');
      if (failure) throw failure;
      const headers = new Headers(options.headers);
      // Firefox and Safari would send it, but firewalls that have checked the browser reject requests with another name.
      headers.delete('User-Agent');
      const rawResponse = await fetch(url, { ...options, headers, keepalive, signal });
      stallTimeout.restart();
      const response = await bufferResponse(rawResponse, stallTimeout.restart);
      call.result = response.status;
      return response;
    } catch {
      await waitWhilePageUnloads();
      call.error = createNetworkError(signal);
      throw call.error;
    } finally {
      stallTimeout.end();
    }
  },
};
