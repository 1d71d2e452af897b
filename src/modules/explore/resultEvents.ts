/*
 * Builds and reports the analytics events for scores shown in a list and for taps on them. Both go
 * through `buildSearchEventParams`, so views and clicks share the same fields. The caller
 * describes the list, and the functions here add the score, its position and the loaded count.
 */
import { experimentalReportEvent } from '@/modules/analytics/eventReporting';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import type { FlatSelectedFilter } from '@/modules/search/searchSelectors';
import { AnalyticsEvents, reportEvent } from '@/reporting';

/** The list that a score was shown in. */
export interface ResultList {
  filters?: FlatSelectedFilter[];
  sort?: string;
  entity?: string;
  searchQueryId?: number | '';
  searchQuery?: string;
  screen?: string;
  page?: number;
  /** Number of results before this page. */
  offset?: number;
}

interface Result extends ResultList {
  score: ScoreRecord;
  position?: number;
  loadedCount?: number;
}

export function buildSearchEventParams({ filters = [], offset = 0, position, score, ...result }: Result) {
  // Positions count from zero across pages: position 3 on a page with offset 20 gives 23. Without
  // a position the result stays undefined instead of becoming NaN.
  const listPosition = position === undefined ? undefined : offset + position;
  // A hub's list carries a hub filter, so it counts as a search even without a search term.
  const isSearch = filters.length > 0 || !!result.searchQuery;
  return {
    search_filters_group: filters.map(({ key }) => key),
    search_filters: filters.map(({ value }) => value),
    search_sort: result.sort ?? 'relevance',
    search_session_results_cnt: result.loadedCount,
    search_result_page_num: result.page,
    search_result_entity: result.entity ?? 'score',
    search_result_entity_id: score.idAnalytics,
    search_result_entity_place: listPosition,
    search_result_entity_num: listPosition,
    search_query_id: result.searchQueryId,
    search_session_text: result.searchQuery,
    'params.key': ['score_type'],
    'params.str_value': [score.isOfficial ? 'official' : 'regular'],
    'params.value': [0],
    screen: result.screen ?? (isSearch ? 'SearchMain' : 'BrowseMain'),
    search_type: isSearch ? 'search' : 'browse',
  };
}

/** Reports an event for each score of a loaded page. */
export function reportResultViews(scores: ScoreRecord[], listInfo: ResultList) {
  // Includes the earlier pages: 20 scores after an offset of 20 give 40.
  const loadedCount = (listInfo.offset ?? 0) + scores.length;
  scores.forEach((score, position) =>
    reportEvent(
      AnalyticsEvents.SEARCH_BROWSE_RESULTS_VIEW,
      buildSearchEventParams({ ...listInfo, score, position, loadedCount }),
    ),
  );
}

/** Reports a tap on a score. Returns its position in the list, or -1 if it's no longer there. */
export function reportResultClick(score: ScoreRecord, shownScores: readonly ScoreRecord[], listInfo: ResultList) {
  const position = shownScores.findIndex(({ id }) => id === score.id);
  // `page: 0` follows the spread, so it replaces any page in `listInfo`. The position refers to
  // the whole shown list, not to one page.
  experimentalReportEvent(
    AnalyticsEvents.SEARCH_BROWSE_RESULTS_CLICK,
    buildSearchEventParams({ ...listInfo, score, position, loadedCount: shownScores.length, page: 0 }),
  );
  return position;
}
