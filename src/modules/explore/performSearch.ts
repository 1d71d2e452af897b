/*
 * Sends a search query to the catalogue and turns the reply into scores, a total and the filters
 * that came with it. Any failure on the way is reported as an event and then thrown again, so
 * callers must handle it.
 */
import { apiEndpoints, getApi, type QueryParams } from '@/api';
import { getFavoritesScores } from '@/legacy/favoriteScores';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import type { RoughFilters } from '@/modules/search/browseFilters';
import { processUserScoresSourceData } from '@/records/VLScore';
import { reportEvent } from '@/reporting';
import { getStoreValue, store } from '@/store';
import { checkConnection } from '@/system';

interface SearchReply {
  scores: unknown;
  total_count?: number;
  filters?: RoughFilters;
}

export const searchFailedMessage = 'Search request failed';

/** Searches the catalogue. Throws on failure, but shows no alert. */
export async function performSearch(query: QueryParams) {
  try {
    await checkConnection(false);
    const params = { ...query, v: '1.2' };
    const reply = await getApi().get<SearchReply>({ url: apiEndpoints.scoreSearchEndpoint, params, needs: [] });
    if (!Array.isArray(reply.scores)) throw new Error(searchFailedMessage);

    // Not awaited, so the search result doesn't depend on the favorites. This repeats with each
    // successful search while the list is empty.
    if (!getStoreValue(getFavoritesScores).length) void store.dispatch(favoritesThunks.fetchFavorites());
    const scores = processUserScoresSourceData(reply.scores);
    // A total of 0 is kept; only a missing one falls back to the number of scores received.
    return { scores, total: reply.total_count ?? scores.length, roughFilters: reply.filters };
  } catch (error) {
    reportEvent('performSearch', { message: error instanceof Error ? error.message : searchFailedMessage });
    throw error;
  }
}
