import { apiEndpoints, getApi } from '@/api';
import type { Thunk } from '@/store';
import { convertBrowseFiltersData, processBrowseFilters, type RoughFilters } from './browseFilters';
import { getBrowseFilters, getIsSearchActive } from './searchSelectors';
import { type ModuleKey, searchStoreChunk } from './searchStoreChunk';

const requestCatalogueFilters = () =>
  getApi().get<{ filters: RoughFilters }>({
    url: apiEndpoints.scoreSearchEndpoint,
    params: { v: '1.2' },
    needs: ['filters'],
  });

/** Stores the filter groups of a reply. Only the Browse tab has any. */
const setFilterParams =
  ({ moduleKey, roughFilters }: { moduleKey: ModuleKey; roughFilters?: RoughFilters }): Thunk =>
  (dispatch) => {
    if (moduleKey !== 'browse' || !roughFilters) return;
    try {
      const filterParams = processBrowseFilters(convertBrowseFiltersData(roughFilters));
      dispatch(searchStoreChunk.actions.setFilterParams({ moduleKey, filterParams }));
    } catch {
      // If the reply is invalid, the filter sheet keeps its present groups.
    }
  };

/** Loads the filter groups of the whole catalog. Doesn't store them if a search has already returned its own. */
const initFilterParams =
  (moduleKey: ModuleKey): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (moduleKey !== 'browse') return;
    const previousFilters = getBrowseFilters(getState());
    const reply = await requestCatalogueFilters().catch(() => undefined);
    const currentFilters = getBrowseFilters(getState());
    const areFiltersFromSearch =
      currentFilters && (currentFilters !== previousFilters || getIsSearchActive(moduleKey)(getState()));
    if (!areFiltersFromSearch) dispatch(setFilterParams({ moduleKey, roughFilters: reply?.filters }));
  };

export const searchThunks = { initFilterParams, setFilterParams };
