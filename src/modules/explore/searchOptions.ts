import type { QueryParams } from '@/api';
import { getCommonScoresState } from '@/legacy/commonScores';
import { BROWSE_SEARCH_SORT, getFiltersState } from '@/legacy/filters';
import { createSelector } from '@/store';

type Bound = string | number | undefined;

/** Returns the query parameters for the number of instruments. A single limit means exactly that number. */
function getPartsParams(lower: Bound, upper: Bound) {
  if (lower && upper && lower !== upper) return { parts_min: lower, parts_max: upper };
  return lower || upper ? { parts: lower || upper } : {};
}

interface SearchOptions {
  searchText?: string;
  /** Number of loaded pages. */
  lastPageIndex: number;
  filters?: Record<string, string>;
  sort?: string;
}

export const processSearchOptionsNew = ({ searchText = '', lastPageIndex, filters = {}, sort }: SearchOptions) => ({
  ...filters,
  text: searchText,
  // `normalize` converts full-width digits.
  ...getPartsParams(filters['partsMin']?.normalize('NFKC'), filters['partsMax']?.normalize('NFKC')),
  page: lastPageIndex + 1,
  sort: sort || BROWSE_SEARCH_SORT.VIEWS,
});

export const getSearchState = createSelector([getCommonScoresState, getFiltersState], (scores, filters) => ({
  ...scores,
  ...filters,
}));

const getLastSegments = (ids: string[]) => ids.map((id) => id.slice(id.lastIndexOf('.') + 1));

/** Builds the query of the older search, which is still sent when the user refreshes a set. */
export function processSearchOptions(state: ReturnType<typeof getSearchState>): QueryParams {
  const { searchText, lastPageIndex, sort, instruments, instrumentation, genres, status, license } = state;
  return {
    ...processSearchOptionsNew({ searchText, lastPageIndex, sort }),
    ...getPartsParams(state.parts_min, state.parts_max),
    type: state.isOffScores ? 'official' : 'non-official',
    ...(instruments && { instrument: getLastSegments(instruments).join(',') }),
    ...(instrumentation && { instrumentation: getLastSegments(instrumentation).join(',') }),
    ...(genres && { genres: genres.join(',') }),
    ...(status && { recording_type: status.join(',') }),
    ...(license && { license: license.join(',') }),
  };
}
