/*
 * Shows songbooks similar to the one given in the route, requesting a page on mount and another
 * when the end of the list is reached. The state in the chunk chooses the view: the list once
 * there are songbooks, otherwise a loader. If loading fails, the screen closes instead of offering
 * a retry.
 */
import { useEffect } from 'react';
import { translate } from '@/locale';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { createDigitalEbooksSimilarChunkStore } from '@/modules/ebooks/lists/listChunks';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { useActions, useInjectDynamicStoreChunk, useValues } from '@/store';
import { Loader, ScreenLayoutWrapperElement } from '@/ui';
import { CloseScreenOnFocus } from '../shared/CloseScreenOnFocus';
import { DigitalEbooksSimpleListView } from './DigitalEbooksSimpleListView';

export default function EbooksSimilarScreen() {
  const { ebookId = 0 } = useAppRoute<{ ebookId: number }>();
  useNavHeader(translate('ebooks.you_may_also_like'));
  const { chunk } = useInjectDynamicStoreChunk('ebook_similar', (key) =>
    createDigitalEbooksSimilarChunkStore(key, ebookId),
  );
  const [{ state, isFetchingMore }] = useValues([chunk.getRoot]);
  const { loadPage } = useActions({ loadPage: () => digitalEbooksThunk.fetchSimilar(chunk) });
  useEffect(() => void loadPage(), [loadPage]);

  // In the `error` state, the loader and `CloseScreenOnFocus` are rendered together, so the loader
  // stays visible until the screen has closed.
  return (
    <ScreenLayoutWrapperElement>
      {state.type === 'ebooks' ? (
        <DigitalEbooksSimpleListView
          ebooks={state.data}
          originScreen={Screen.ebooksSimilarScreen}
          onEndReached={() => void loadPage()}
          isFetchingMore={isFetchingMore}
        />
      ) : (
        <Loader />
      )}
      {state.type === 'error' && <CloseScreenOnFocus />}
    </ScreenLayoutWrapperElement>
  );
}
