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
export function createSearchTracker(setScreenName: (name: 'SearchMain' | 'BrowseMain') => void) {
  let session: SearchSessionMetrics | undefined;
  let lastResults: Results | undefined;

  function createSearchSession(term: string) {
    setScreenName('SearchMain');
    reportEvent(AnalyticsEvents.SEARCH_FOCUS, { ui: 'scores' });
    session = createMetrics(term);
  }

  function terminateSearchSession() {
    if (!session) return;
    setScreenName('BrowseMain');
    reportEvent(AnalyticsEvents.BROWSE_SEARCH_SESSION, { value: session });
    session = undefined;
  }

  function trackSearchResultClick(position: number) {
    if (!session) return;
    session.click = 1;
    session.clicks += 1;
    for (const top of [1, 3, 10] as const) if (position < top) session[`ctr_${top}`] = 1;
    session.highest_click = Math.min(position + 1, session.highest_click || Infinity);
  }

  /** Must be called whenever the search term or its results change. */
  function trackResults(results: Results) {
    const previousResults = lastResults;
    lastResults = results;
    if (!previousResults) return;

    if (session?.text === results.term) {
      reportEvent(AnalyticsEvents.SEARCH_MAIN_VIEW, { scores_view: getScoresWithOrder(results.scores) });
      const hasNewTotal = results.total !== null && results.total !== previousResults.total;
      const hasNewPage = previousResults.scores.length > 0 && results.scores.length > previousResults.scores.length;
      if (hasNewTotal) session.results = results.total!;
      if (hasNewPage) session.pagination_clicks += 1;
      if (hasNewTotal || hasNewPage) setScreenName('SearchMain');
    }
    if (results.term === previousResults.term) return;
    terminateSearchSession();
    if (results.term) createSearchSession(results.term);
  }

  return { terminateSearchSession, trackSearchResultClick, trackResults };
}
