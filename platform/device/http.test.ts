import { afterEach, expect, test, vi } from 'vitest';
import { getDeviceCalls } from '../deviceHooks';
import { AppState, setAppState } from '../reactNative/appState';
import { http } from './http';

const fetchMock = vi.fn<typeof globalThis.fetch>();
vi.stubGlobal('fetch', fetchMock);
afterEach(() => setAppState(null));

test('a request resolves even if the response has an error status, and the body can be read more than once', async () => {
  fetchMock.mockResolvedValue(Response.json({ error: 'Unknown score' }, { status: 404 }));
  const response = await http.request('/v2/score/info');
  expect([response.status, await response.json(), await response.json()]).toEqual([
    404,
    { error: 'Unknown score' },
    { error: 'Unknown score' },
  ]);
  expect(await response.text()).toBe('{"error":"Unknown score"}');
});

test('a failed connection rejects with "Network request failed"', async () => {
  fetchMock.mockRejectedValue(new TypeError('Failed to fetch'));
  await expect(http.request('/v2')).rejects.toThrow('Network request failed');
});

test('the timeout limits the time without data, not the duration of the whole request', async () => {
  vi.useFakeTimers();
  fetchMock.mockImplementation(async (_, options) => {
    const stream = new TransformStream<Uint8Array>();
    const writer = stream.writable.getWriter();
    options!.signal!.addEventListener('abort', () => void writer.abort(new Error('Aborted')));
    const send = (text: string) => void writer.write(new TextEncoder().encode(text)).catch(() => {});
    ['[1', ',2', ',3', ']'].forEach((text, index) => setTimeout(send, index * 800, text));
    setTimeout(() => void writer.close().catch(() => {}), 3200);
    return new Response(stream.readable);
  });
  const results = [1000, 500].map((timeout) =>
    http.request('/v2', { timeout }).then(
      (response) => response.text(),
      (error: Error) => error.message,
    ),
  );
  await vi.advanceTimersByTimeAsync(5000);
  vi.useRealTimers();
  expect(await Promise.all(results)).toEqual(['[1,2,3]', 'Aborted']);
});

test('requests sent while the app is inactive continue if the page is closed, unless they are too large', async () => {
  const states: [string, boolean | undefined][] = [];
  fetchMock.mockImplementation(async () => new Response());
  const subscription = AppState.addEventListener('change', (state) => {
    void http.request('/v2/events', { method: 'POST', body: 'events' });
    states.push([state, fetchMock.mock.lastCall?.[1]?.keepalive]);
  });
  setAppState('background');
  setAppState('active');
  subscription.remove();
  expect(states).toEqual([
    ['inactive', true],
    ['background', true],
    ['active', false],
  ]);

  setAppState('inactive');
  await http.request('/v2/events', { method: 'POST', body: 'ä'.repeat(40_000) });
  expect(fetchMock.mock.lastCall?.[1]?.keepalive).toBe(false);
});

test('recorded calls contain no tokens', async () => {
  await http.request('/v2/user/me?v=1&token=secret&page=2');
  expect(getDeviceCalls().at(-1)?.args[0]).toBe('/v2/user/me?v=1&token=…&page=2');
});

test('a request carries the browser’s own User-Agent instead of the app’s', async () => {
  await http.request('/v2', { headers: { 'User-Agent': 'VL_ANDROID/1.0.0', accept: 'application/json' } });
  expect(Object.fromEntries(new Headers(fetchMock.mock.lastCall?.[1]?.headers))).toEqual({
    accept: 'application/json',
  });
});
