/*
 * Plays a whole search through the tracker, from an empty term to a finished session, and checks
 * the metrics that reach the event reporter.
 */
import { expect, test, vi } from 'vitest';
import type { VLScore } from '@/records/VLScore';
import { setEventReporter } from '@/reporting';
import { createSearchTracker } from './searchSession';

test('each search term has its own metrics, which are reported once', () => {
  const reportEvent = vi.fn();
  setEventReporter(reportEvent);
  const { trackResults, trackSearchResultClick, terminateSearchSession } = createSearchTracker(() => {});
  const showResults = (term: string, length: number, total: number | null) =>
    trackResults({ term, total, scores: Array.from({ length }, () => ({}) as VLScore) });

  // The first call only gives the tracker something to compare with. The step from 0 to 20 scores
  // isn't pagination, but the one from 20 to 40 is.
  showResults('', 20, 300);
  showResults('a', 20, 300);
  showResults('ai', 0, null);
  showResults('ai', 20, 45);
  showResults('ai', 40, 45);
  // Positions count from 0. The best one is 1, so highest_click is 2, ctr_3 is set and ctr_1
  // isn't.
  [4, 1, 12].forEach((position) => trackSearchResultClick(position));
  terminateSearchSession();
  terminateSearchSession();

  const records = reportEvent.mock.calls.filter(([title]) => title === 'Browse: search session metrics');
  expect(records.map(([, { value }]) => value as object)).toMatchObject([
    { text: 'a', clicks: 0, results: undefined },
    {
      text: 'ai',
      click: 1,
      clicks: 3,
      ctr_1: 0,
      ctr_3: 1,
      ctr_10: 1,
      highest_click: 2,
      pagination_clicks: 1,
      results: 45,
    },
  ]);
});
