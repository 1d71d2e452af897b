import { useCallback, useState } from 'react';
import { useFocusEffect } from '@/modules/navigation/navigationHooks';
import { useActions, useValues } from '@/store';
import { getSearchTerm } from './searchSelectors';
import { type ModuleKey, searchStoreChunk } from './searchStoreChunk';

/** Screens of one kind that stand above one another share a term in the store: the one in front puts its own there. */
export function usePerScreenSearchTerm(moduleKey: ModuleKey) {
  const [ownTerm, setOwnTerm] = useState('');
  const [term] = useValues([getSearchTerm(moduleKey)]);
  const { setSearchTerm } = useActions(searchStoreChunk.actions);
  useFocusEffect(
    useCallback(() => {
      if (term !== ownTerm) setSearchTerm({ moduleKey, searchTerm: ownTerm });
    }, [moduleKey, ownTerm, term, setSearchTerm]),
  );
  return [ownTerm, setOwnTerm] as const;
}
