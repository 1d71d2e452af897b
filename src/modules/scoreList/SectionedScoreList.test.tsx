/*
 * Tests the score list from the single row up to the whole list, mostly by the text that ends up
 * on the screen. The first tests cover a row's texts and badges and the address of its preview.
 * The later ones cover section headers, the loading and empty states, and taps during scrolling. A
 * last test checks the shared segment control.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { renderInApp } from '@/modules/render.test.setup';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { SegmentControl } from '@/ui';
import { ScoreListItem } from './ScoreListItem';
import { getPreviewUri } from './ScorePreviewImage';
import { SectionedScoreList } from './SectionedScoreList';

prepareApp();
// Runs even if a test fails midway, so fake timers can't leak into the next one.
afterEach(() => void vi.useRealTimers());

const scores = [{ id: 1, title: 'Air', isOffline: true }];
const instruments = [{ name: 'Piano' }, { name: 'Guitar' }];

// The expected text follows the order of rendering: badges, title, author, rating. Offline scores
// have no rating line, which keeps the badge cases short.
test.each<[Partial<ScoreRecord>, string]>([
  [{ rating: 4, partsCount: 1, instruments }, 'Air 4.0 · Piano, guitar'],
  [{ rating: 4.5, partsCount: 3, instruments, description: ' Slow. ' }, 'Air 4.5 · Slow. 3 parts: piano, guitar'],
  [{ partsCount: 2 }, 'Air - · 2 parts'],
  [{ isOffline: true, isOfficial: true, isOrigin: true, complexity: 2 }, 'OfficialOriginalIntermediateAir'],
  [{ isOffline: true, authorName: 'ben', authorIsMember: true }, 'Airben\u00a0\u00a0PRO'],
  [{ isOffline: true, authorName: 'ben', authorIsMember: true, isOfficial: true }, 'OfficialAirben'],
])('the row of %o shows the right texts and badges', (score, text) => {
  renderInApp(<ScoreListItem score={{ id: 1, title: 'Air', ...score }} />);
  expect(screen.getByRole('button').textContent).toBe(text);
});

test('getPreviewUri returns the URL of the larger image, or the path of a file on the device', () => {
  expect(['https://a.example/1@180', '1.png'].map(getPreviewUri)).toEqual([
    'https://a.example/1@720',
    '/device/documents/1.png',
  ]);
});

test('section headers show counts, and `sections` replaces `scores` even if it is empty', () => {
  const sections = [
    { title: 'Scores', data: scores },
    { title: 'Sets', data: [] },
  ];
  const { rerender } = renderInApp(<SectionedScoreList sections={sections} />);
  expect(screen.getAllByRole('heading').map(({ textContent }) => textContent)).toEqual(['Scores 1', 'Sets 0']);

  // The one spinner is the loader in the empty list. The footer stays idle without entries, and
  // `refreshing={false}` overrides a default that would be true here.
  rerender(<SectionedScoreList sections={[]} scores={scores} isLoading refreshing={false} />);
  expect(screen.getAllByRole('progressbar')).toHaveLength(1);
  rerender(<SectionedScoreList sections={[]} scores={scores} />);
  expect(screen.queryByText('Air')).toBeNull();
  expect(screen.getByText('Alas, nothing was found.')).toBeTruthy();
});

test('a tap that stops a scrolling list doesn’t open a score', () => {
  const onItemPress = vi.fn();
  renderInApp(<SectionedScoreList testID="list" scores={scores} onItemPress={onItemPress} />);
  vi.useFakeTimers();
  // No finger is left on the screen when the scroll event arrives, so the list counts as gliding.
  fireEvent.touchEnd(screen.getByTestId('list'), { touches: [], changedTouches: [{ identifier: 0 }] });
  fireEvent.scroll(screen.getByTestId('list'));
  fireEvent.click(screen.getByText('Air'));
  expect(onItemPress).not.toHaveBeenCalled();

  // Lets the glide end by its timer. `act` applies the state change that enables the rows again.
  act(() => void vi.advanceTimersByTime(200));
  fireEvent.click(screen.getByText('Air'));
  expect(onItemPress).toHaveBeenCalledWith(scores[0], null);
});

test('tapping the active segment isn’t reported as a change', () => {
  const onChange = vi.fn();
  renderInApp(<SegmentControl segments={['One', 'Two']} activeIndex={0} onChange={onChange} />);
  screen.getAllByRole('tab').forEach((tab) => fireEvent.click(tab));
  // The parent never changes `activeIndex`, so only the second of the two clicks is a change.
  expect(onChange.mock.calls).toEqual([[1]]);
});
