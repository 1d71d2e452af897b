import { getScoresWithOrder } from '@/modules/analytics/eventReporting';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';

const createMetrics = (text: string) => ({
  text,
  click: 0,
  clicks: 0,
  /** 1 if one of the first 1, 3 or 10 results was opened, otherwise 0. */
  ctr_1: 0,
  ctr_3: 0,
  ctr_10: 0,
  /** Best position of an opened result, counted from 1, or 0 if none was opened. */
  highest_click: 0,
  pagination_clicks: 0,
  results: undefined as number | undefined,
  search_session_id: Math.floor((Math.floor(Date.now() / 1000) + Math.random()) * 1000),
});

type SearchSessionMetrics = ReturnType<typeof createMetrics>;

interface Results {
  term: string;
  scores: VLScore[];
  total: number | null;
}

/** Measures how useful the results of each search term were, and reports it when the search ends. */
export function createSearchMetrics(nameScreen: (name: 'SearchMain' | 'BrowseMain') => void) {
  let open: SearchSessionMetrics | undefined;
  let last: Results | undefined;

  function createSearchSession(term: string) {
    nameScreen('SearchMain');
    reportEvent(AnalyticsEvents.SEARCH_FOCUS, { ui: 'scores' });
    open = createMetrics(term);
  }

  function terminateSearchSession() {
    if (!open) return;
    nameScreen('BrowseMain');
    reportEvent(AnalyticsEvents.BROWSE_SEARCH_SESSION, { value: open });
    open = undefined;
  }

  function trackSearchResultClick(position: number) {
    if (!open) return;
    open.click = 1;
    open.clicks += 1;
    for (const top of [1, 3, 10] as const) if (position < top) open[`ctr_${top}`] = 1;
    open.highest_click = Math.min(position + 1, open.highest_click || Infinity);
  }

  /** Must be called whenever the search term or its results change. */
  function trackResults(now: Results) {
    const before = last;
    last = now;
    if (!before) return;

    if (open?.text === now.term) {
      reportEvent(AnalyticsEvents.SEARCH_MAIN_VIEW, { scores_view: getScoresWithOrder(now.scores) });
      const hasNewTotal = now.total !== null && now.total !== before.total;
      const hasGrown = before.scores.length > 0 && now.scores.length > before.scores.length;
      if (hasNewTotal) open.results = now.total!;
      if (hasGrown) open.pagination_clicks += 1;
      if (hasNewTotal || hasGrown) nameScreen('SearchMain');
    }
    if (now.term === before.term) return;
    terminateSearchSession();
    if (now.term) createSearchSession(now.term);
  }

  return { terminateSearchSession, trackSearchResultClick, trackResults };
}
