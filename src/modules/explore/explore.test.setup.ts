import { vi } from 'vitest';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { startAnew } from '@/modules/score/scoreApp.test.setup';
import { setEventReporter } from '@/reporting';
import { createStoreChunkManager, store } from '@/store';
import { control } from '../../../service/testClient';

createStoreChunkManager(store).injectChunk({ storeChunk: quizStoreChunk, treeKey: 'modules' });

const reported = vi.fn();
setEventReporter(reported);

/** The parameters of each event of that title. */
export const events = (title: string) =>
  reported.mock.calls.filter(([name]) => name === title).map(([, params]) => params as Record<string, unknown>);

/** The query of each request to that path. */
export async function asked(path: string) {
  const { body } = await control(`requests?path=${path}`);
  return (body.requests as { query: Record<string, string> }[]).map(({ query }) => query);
}

/** Keeps the answer to the next such request back. What it gives lets the answer go, and waits until it is read. */
export function holdAnswer(part: string) {
  const send = fetch;
  let release = () => {};
  const released = new Promise<void>((done) => (release = done));
  let answer: Promise<Response> | undefined;
  vi.stubGlobal('fetch', (url: string, options?: RequestInit) => {
    if (answer || !url.includes(part)) return send(url, options);
    return (answer = send(url, options).then((response) => released.then(() => response)));
  });
  return async () => {
    release();
    await vi.waitUntil(async () => (await answer)?.bodyUsed);
    await control('next');
  };
}

export async function startBrowsing() {
  await startAnew();
  reported.mockClear();
}
