import { useState } from 'react';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { useActions, useValues } from '@/store';
import { getSearchTerm } from './searchSelectors';
import { type ModuleKey, searchStoreChunk } from './searchStoreChunk';

/** Gives each screen its own search text. The store only has the text of the screen in front. */
export function usePerScreenSearchTerm(moduleKey: ModuleKey) {
  const [ownTerm, setOwnTerm] = useState('');
  const [term] = useValues([getSearchTerm(moduleKey)]);
  const { setSearchTerm } = useActions(searchStoreChunk.actions);
  useOnFocus(() => {
    if (term !== ownTerm) setSearchTerm({ moduleKey, searchTerm: ownTerm });
  }, [moduleKey, ownTerm, term, setSearchTerm]);
  return [ownTerm, setOwnTerm] as const;
}
