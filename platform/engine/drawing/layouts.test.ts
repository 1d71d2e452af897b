/*
 * Checks in which order single pages and whole layouts are drawn, both by the layouts of one score
 * and by two combined workers. The fake workers keep each whole layout open until the test
 * finishes it. So a test starts calls without awaiting them, flushes the promises, and then looks
 * at which layouts have begun or which pictures were shown. The settings are read through a
 * callback, so a test changes them midway by assigning a variable.
 */
import { expect, test, vi } from 'vitest';
import { type Layout, PRINT_LAYOUT, ScrollMode } from './layout';
import { Layouts } from './layouts';
import type { CallNotation } from './notationClient';
import type { ScoreView } from './scoreView';
import { combineNotationWorkers } from './spareNotation';

// Passes the SVG text through unparsed, so that the shown pictures are plain strings that a test
// can compare.
vi.mock('./parseSvg', () => ({ parseSvg: async (svg: string) => svg }));

/**
 * Creates a worker that handles one call at a time. Each layout waits until the test calls `finish`. From note size 12,
 * the score counts as long.
 */
function createFakeWorker() {
  // Gets an entry when a layout starts, not when it is called for, so its length tells how many
  // this worker has begun.
  const layouts: { noteSize: number; finish: () => void }[] = [];
  let lastCall: Promise<unknown> = Promise.resolve();
  async function handleCall(name: string, args: unknown[]) {
    // The layout is the first argument of some calls and the second of others, so it is found by
    // its note size. Calls without one, such as a read, leave the size undefined.
    const { noteSize } = args.find((arg): arg is Layout => !!arg && typeof arg === 'object' && 'noteSize' in arg) ?? {};
    if (name === 'singlePage')
      return { svg: `first bars in ${noteSize}`, span: [300, 320], barPages: [{}], isSlow: noteSize! >= 12 };
    if (name === 'layout') await new Promise<void>((finish) => layouts.push({ noteSize: noteSize!, finish }));
    return { svg: `all in ${layouts.at(-1)?.noteSize}`, barPages: [{ index: 300, page: 1 }] };
  }
  // Each call waits for the one before, so an unfinished layout holds up everything that this
  // worker is asked later.
  const call = (name: string, ...args: unknown[]) => (lastCall = lastCall.then(() => handleCall(name, args)));
  return { layouts, call: call as CallNotation };
}

/**
 * Immediates run after the pending promise callbacks, so calls that wait for neither a timer nor
 * an open layout have got as far as they can.
 */
const flushPromises = () => new Promise((resolve) => setImmediate(resolve));

/** Creates the layouts of a score. `getSettings` returns what differs from the layout of a printed page. */
const createLayouts = (
  callNotation: CallNotation,
  getSettings: () => Partial<Layout> = () => ({}),
  view: Partial<ScoreView> = { firstBarIndex: 0, show() {} },
) =>
  new Layouts(
    view as ScoreView,
    callNotation,
    () => ({ ...PRINT_LAYOUT, ...getSettings() }),
    () => {},
  );

test('each note size chosen during a long layout shows immediately, but only the last one is laid out in full', async () => {
  const [main, spare] = [createFakeWorker(), createFakeWorker()];
  const shownPictures: string[] = [];
  const view = {
    firstBarIndex: 300,
    show: ({ picture }: { picture: unknown }) => shownPictures.push(picture as string),
    complete: async () => {},
  } as unknown as ScoreView;
  let noteSize = 0;
  const onSettled = vi.fn();
  const layouts = new Layouts(
    view,
    combineNotationWorkers(main.call, spare.call),
    () => ({ ...PRINT_LAYOUT, noteSize }),
    onSettled,
  );

  noteSize = 12;
  await layouts.open(new Uint8Array());
  // The loop assigns the variable that the settings are read from. The full layout can't be
  // awaited here, as the one in size 12 stays open all the while.
  for (noteSize of [12, 13, 14]) {
    void layouts.settle();
    await layouts.waitUntilReady();
  }
  expect(shownPictures).toEqual(['first bars in 12', 'first bars in 13', 'first bars in 14']);

  main.layouts[0]!.finish();
  // The next layout only enters the list once the worker has gone on, so its entry isn't there
  // before this flush.
  await flushPromises();
  main.layouts[1]!.finish();
  await layouts.settle();
  expect(main.layouts.map((layout) => layout.noteSize)).toEqual([12, 14]);
  expect(shownPictures.slice(3)).toEqual(['all in 14']);
  expect(onSettled).toHaveBeenCalledOnce();
});

test('a page turn that waits for a short layout doesn’t wait for all pages if new settings make the layout long', async () => {
  const { layouts: pendingLayouts, call } = createFakeWorker();
  // Below 12 the score counts as short, so the page turn waits for the whole layout at first.
  let noteSize = 8;
  const layouts = createLayouts(call, () => ({ noteSize }), { firstBarIndex: 300, show() {} });
  await layouts.open(new Uint8Array());
  const onReady = vi.fn();
  void layouts.waitUntilReady().then(onReady);
  await flushPromises();
  // Changes the size before the old layout ends. A layout in size 12 is never finished here, so
  // only the first bars can make the score ready.
  noteSize = 12;
  pendingLayouts[0]!.finish();
  await flushPromises();
  expect(onReady).toHaveBeenCalled();
});

test('a new note size shows at once even if the view moves to another page meanwhile', async () => {
  const shownPictures: unknown[] = [];
  const view = {
    firstBarIndex: 0,
    show: ({ picture }: { picture: unknown }) => shownPictures.push(picture),
  } as unknown as ScoreView;
  const callNotation = (async (name: string, _file: Uint8Array, layout: Layout, barIndex: number) => {
    if (name === 'layout') throw new Error('too slow');
    // Leaves time to move the view while bar 0 is still being drawn in size 14.
    await new Promise((resolve) => setTimeout(resolve, 10));
    const svg = `bar ${barIndex} in ${layout?.noteSize}`;
    return { svg, span: [barIndex, barIndex + 10], barPages: [{}], isSlow: true };
  }) as unknown as CallNotation;
  let noteSize = 12;
  const layouts = createLayouts(callNotation, () => ({ noteSize }), view);
  await layouts.open(new Uint8Array());
  noteSize = 14;
  const readyPromise = layouts.waitUntilReady();
  await flushPromises();
  Object.assign(view, { firstBarIndex: 300 });
  void view.onMissingPage();
  await readyPromise;
  expect(shownPictures.at(-1)).toBe('bar 300 in 14');
});

test('a score can be played as soon as the phone is turned back from a layout that isn’t done', async () => {
  const callNotation = (async (name: string, _file: Uint8Array, layout: Layout) => {
    if (name === 'layout') return new Promise(() => {});
    // Only the paged layout counts as slow. On an endless line, the score has to wait for the full
    // layout, which never ends here.
    return { svg: 'some bars', span: [0, 10], barPages: [{}], isSlow: layout?.scrollMode === ScrollMode.page };
  }) as unknown as CallNotation;
  let scrollMode: number = ScrollMode.page;
  const layouts = createLayouts(callNotation, () => ({ scrollMode }));
  await layouts.open(new Uint8Array());
  void layouts.settle();
  await flushPromises();
  scrollMode = ScrollMode.horizontal;
  const onReady = vi.fn();
  void layouts.waitUntilReady().then(onReady);
  await flushPromises();
  expect(onReady).not.toHaveBeenCalled();
  // Nothing is called after this change, so the pending wait has to notice it by itself.
  scrollMode = ScrollMode.page;
  await vi.waitFor(() => expect(onReady).toHaveBeenCalled());
});

test('a long layout waits until the spare worker can draw other pages', async () => {
  const [main, spare] = [createFakeWorker(), createFakeWorker()];
  let startSpare = () => {};
  const spareStarted = new Promise<void>((resolve) => (startSpare = resolve));
  const callSpareWhenStarted: CallNotation = (name, ...args) => spareStarted.then(() => spare.call(name, ...args));
  const callNotation = combineNotationWorkers(main.call, callSpareWhenStarted);
  // The printed page has note size 13, so the answer is slow, which marks the layout that follows
  // as a long one.
  await callNotation('singlePage', new Uint8Array(), PRINT_LAYOUT, 0);
  void callNotation('layout', PRINT_LAYOUT);
  await flushPromises();
  // The spare worker can't answer yet, so this page comes from the main one, whose queue must
  // still be free.
  expect(await callNotation('singlePage', new Uint8Array(), PRINT_LAYOUT, 300)).toBeTruthy();
  expect(main.layouts).toHaveLength(0);
  startSpare();
  await flushPromises();
  expect(main.layouts).toHaveLength(1);
  expect(await callNotation('singlePage', new Uint8Array(), PRINT_LAYOUT, 300)).toBeTruthy();
});

test('another score can be read during a long layout', async () => {
  const [main, spare] = [createFakeWorker(), createFakeWorker()];
  const callNotation = combineNotationWorkers(main.call, spare.call);
  await callNotation('singlePage', new Uint8Array(), PRINT_LAYOUT, 0);
  void callNotation('layout', PRINT_LAYOUT);
  await flushPromises();
  await callNotation('read', new Uint8Array());
  await callNotation('timeline');
  expect(main.layouts).toHaveLength(1);
});

test('pages of a score don’t wait for the long layout of the previous score', async () => {
  const [main, spare] = [createFakeWorker(), createFakeWorker()];
  const callNotation = combineNotationWorkers(main.call, spare.call);
  await callNotation('singlePage', new Uint8Array(), PRINT_LAYOUT, 0);
  void callNotation('layout', PRINT_LAYOUT);
  await flushPromises();
  await callNotation('read', new Uint8Array());
  // No page of the new score has been drawn yet, and its layout starts on the spare worker without
  // waiting for the old one, which stays open to the end.
  void callNotation('layout', PRINT_LAYOUT);
  await flushPromises();
  const onPage = vi.fn();
  void callNotation('singlePage', new Uint8Array(), PRINT_LAYOUT, 0).then(onPage);
  spare.layouts[0]!.finish();
  await flushPromises();
  expect(onPage).toHaveBeenCalled();
});

test('a long layout waits for that of the previous score, because pages couldn’t be drawn during both', async () => {
  const [main, spare] = [createFakeWorker(), createFakeWorker()];
  const callNotation = combineNotationWorkers(main.call, spare.call);
  for (const file of [new Uint8Array(), new Uint8Array()]) {
    await callNotation('read', file);
    await callNotation('singlePage', file, PRINT_LAYOUT, 0);
    void callNotation('layout', PRINT_LAYOUT);
    await flushPromises();
  }
  // The spare worker has read the second score and drawn its page, yet the second layout is held
  // back while the first one is open.
  expect([main.layouts.length, spare.layouts.length]).toEqual([1, 0]);
  main.layouts[0]!.finish();
  await flushPromises();
  expect([main.layouts.length, spare.layouts.length]).toEqual([1, 1]);
});

test('a long layout that waits for the spare worker doesn’t replace a newer, short one', async () => {
  const [main, spare] = [createFakeWorker(), createFakeWorker()];
  const callNotation = combineNotationWorkers(main.call, spare.call);
  const file = new Uint8Array();
  await callNotation('singlePage', file, { ...PRINT_LAYOUT, noteSize: 12 }, 0);
  const oldLayout = callNotation('layout', { ...PRINT_LAYOUT, noteSize: 12 });
  // The replaced call may reject, and Vitest would report an unhandled rejection as an error.
  oldLayout.catch(() => {});
  await callNotation('singlePage', file, { ...PRINT_LAYOUT, noteSize: 8 }, 300);
  void callNotation('layout', { ...PRINT_LAYOUT, noteSize: 8 });
  await flushPromises();
  // With the short layout done, the main worker is free, and the old one would start now if it
  // were still waiting.
  main.layouts[0]!.finish();
  await flushPromises();
  expect(main.layouts.map(({ noteSize }) => noteSize)).toEqual([8]);
});

test('a score that closes while it loads isn’t laid out afterwards', async () => {
  const calls: string[] = [];
  const callNotation = (async (name: string) => {
    calls.push(name);
    // The score closes while its third call is still being answered, so the slow result must not
    // lead to a layout.
    if (calls.length === 3) layouts.close();
    return { svg: 'some bars', span: [0, 10], barPages: [], isSlow: true };
  }) as unknown as CallNotation;
  const layouts = createLayouts(callNotation);
  await layouts.open(new Uint8Array());
  await layouts.settle();
  expect(calls).toEqual(['singlePage', 'read', 'singlePage']);
});

test('a score that can’t be laid out as a whole is drawn page by page', async () => {
  // Swallows a single warning. Later ones would still reach the console.
  vi.spyOn(console, 'warn').mockReturnValueOnce();
  const shownBars: number[] = [];
  const view = {
    firstBarIndex: 0,
    show: ({ span }: { span: [number, number] }) => shownBars.push(span[0]),
  } as unknown as ScoreView;
  const calls: string[] = [];
  const callNotation = (async (name: string, ...args: unknown[]) => {
    calls.push(name);
    if (name === 'layout') throw new Error('too slow');
    const barIndex = args[2] as number;
    return { svg: 'some bars', span: [barIndex, barIndex + 10], barPages: [{}], isSlow: true };
  }) as unknown as CallNotation;
  const layouts = createLayouts(callNotation, undefined, view);
  await layouts.open(new Uint8Array());
  await layouts.settle();
  Object.assign(view, { firstBarIndex: 10 });
  await view.onMissingPage();
  await layouts.settle();
  expect(shownBars).toEqual([0, 10]);
  // The failed layout isn't tried again, although the test settles the score twice.
  expect(calls.filter((name) => name === 'layout')).toHaveLength(1);
});
