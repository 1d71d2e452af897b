import { useEffect } from 'react';
import { changeLibrarySearchText, getLibrarySearchText } from '@/legacy/library';
import { useActions, useValues } from '@/store';

/** The text that the favourites or the uploads are searched by. It goes with the screen. */
export function useLibrarySearchText() {
  const [searchText] = useValues([getLibrarySearchText]);
  const { search } = useActions({ search: changeLibrarySearchText });
  useEffect(() => () => void search(''), [search]);
  return [searchText, search] as const;
}
