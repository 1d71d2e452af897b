/*
 * Keeps the search term of a screen and derives the matching scores from the pages loaded so far.
 * An empty term turns the filter off and returns the scores unchanged.
 */
import { useMemo } from 'react';
import type { Subject } from '@/modules/explore/artistServices';
import { useLoadAllForSearch } from '@/modules/search/useLoadAllForSearch';
import { usePerScreenSearchTerm } from '@/modules/search/usePerScreenSearchTerm';
import { legacyUtils } from '@/records/legacyUtils';
import type { useArtistOrSong } from './useArtistOrSong';

type Pages = Pick<ReturnType<typeof useArtistOrSong>, 'scores' | 'status' | 'loadRemaining'>;

/** Filters scores by title. Loads the missing pages when the user starts a search. */
export function useTitleFilter(moduleKey: Subject, { scores, status, loadRemaining }: Pages) {
  const [query, setQuery] = usePerScreenSearchTerm(moduleKey);
  const shown = useMemo(() => (query ? legacyUtils.searchScores(scores, query) : scores), [scores, query]);
  // Each status but 'ready' counts as loading, so 'complete' sets both isWhole and isLoading.
  const searchedPart = useLoadAllForSearch({
    isSearching: !!query,
    isWhole: status === 'complete',
    isLoading: status !== 'ready',
    loadRemaining,
  });
  return { shown, searchedPart, field: { moduleKey, onChangeText: setQuery, clearInputValue: () => setQuery('') } };
}
