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

/** Only the Browse tab has filter groups. */
const setFilterParams =
  ({ moduleKey, roughFilters }: { moduleKey: ModuleKey; roughFilters?: RoughFilters }): Thunk =>
  (dispatch) => {
    if (moduleKey !== 'browse' || !roughFilters) return;
    try {
      const filterParams = processBrowseFilters(convertBrowseFiltersData(roughFilters));
      dispatch(searchStoreChunk.actions.setFilterParams({ moduleKey, filterParams }));
    } catch {
      // The sheet keeps the groups that it has.
    }
  };

/** The groups of the whole catalogue. They never take the place of those that a search has brought. */
const initFilterParams =
  (moduleKey: ModuleKey): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (moduleKey !== 'browse') return;
    const before = getBrowseFilters(getState());
    const reply = await requestCatalogueFilters().catch(() => undefined);
    const held = getBrowseFilters(getState());
    const areOfSearch = held && (held !== before || getIsSearchActive(moduleKey)(getState()));
    if (!areOfSearch) dispatch(setFilterParams({ moduleKey, roughFilters: reply?.filters }));
  };

export const searchThunks = { initFilterParams, setFilterParams };
