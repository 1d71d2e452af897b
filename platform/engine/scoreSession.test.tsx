/*
 * Loads a 50-bar score into a real session with a real player and checks that page turns requested
 * right after a seek decide which page stays in view. The notation worker, the file, the synth and
 * the size observer are replaced. The test runs once with a complete layout and once with one that
 * never arrives, so that pages have to come one at a time.
 */
import { expect, test, vi } from 'vitest';
import { fileSystem } from '../storage/fileSystem';
import { engine } from './engine';
import { ScoreSession } from './scoreSession';
import { Player } from './sound/player';

/**
 * With 2 seconds per bar and ten bars per page, second 44 is the start of the bar with index 22,
 * on page 3.
 */
const bars = Array.from({ length: 50 }, (_, index) => ({ index, quarter: index * 4, sec: index * 2 }));
const getPage = (barIndex: number) => Math.floor(barIndex / 10) + 1;
const barPages = bars.map((bar) => ({ ...bar, page: getPage(bar.index) }));
const drawnPage = {
  svg: '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"/>',
  bars: [],
  anchors: [],
  width: 1,
};

/** Replaces the notation worker. The layout of a long score never ends, so its pages are drawn one by one. */
const createNotation = (isLong: boolean) => async (name: string, _: unknown, __: unknown, barIndex: number) => {
  const page = getPage(barIndex);
  const replies: Record<string, unknown> = {
    singlePage: isLong && {
      ...drawnPage,
      page,
      pageCount: 5,
      span: [page * 10 - 10, page * 10],
      isSlow: true,
      barPages: barPages.map((bar) => ({ ...bar, page: bar.page === page ? page : 0 })),
    },
    layout: isLong ? new Promise(() => {}) : { pageCount: 5, barPages },
    page: drawnPage,
    read: { parts: [], meters: [], keys: [] },
    timeline: { notes: [], bars, tempos: [{ quarter: 0, microsPerQuarter: 500_000, sec: 0 }], duration: 100 },
  };
  return replies[name];
};

test.each([
  ['short', false],
  ['long', true],
])('a %s score can open at a later page than its playback position', async (_, isLong) => {
  // Reports a size as soon as observing starts. The session waits for one before it opens the
  // score, so without this call the load would never end.
  vi.stubGlobal('ResizeObserver', function observeSize(handleSize: () => void) {
    return { observe: handleSize, disconnect() {} };
  });
  vi.spyOn(fileSystem, 'open').mockResolvedValue(new File([], ''));
  engine.notation = createNotation(isLong) as typeof engine.notation;
  const synth = { play() {}, cancelNotes() {}, control() {}, setParts() {}, silence() {} };
  const listener = { onStatusChange() {}, onNotesChange() {}, onActiveChange() {} };
  const player = new Player(synth, () => 0, { ...listener, onPositionChange: engine.positionListeners.emit });
  engine.sound = { player, useSoundFont: async () => {} } as unknown as typeof engine.sound;
  engine.startSound = async () => engine.sound;

  const host = Object.defineProperties(document.createElement('div'), {
    clientWidth: { value: 390 },
    clientHeight: { value: 800 },
  });
  const pages: number[] = [];
  await new Promise<unknown>((resolve) => {
    const session = new ScoreSession(host, (name, payload) => {
      if (name === 'onChangePage') pages.push((payload as { current: number }).current);
      if (name !== 'onLoaded') return;
      session.seek(44);
      // The turns are queued before the seek's own move runs. That move then finds that it is no
      // longer the last one and leaves the view alone, so the turns count from page 1: 1 + 3 = 4,
      // one page after the playback position.
      resolve(Promise.all([1, 1, 1].map((step) => session.turnPages(step))));
    });
    void session.load({ uri: 'score' });
  });
  expect(pages.at(-1)).toBe(4);
});
