/*
 * Shows the songbooks of the section given in the route, page by page. The store chunk is keyed by
 * the section's id and holds the loaded songbooks, the page number and the loading flags. The
 * screen requests a page on mount and another when the end of the list is reached, and chooses its
 * view from the chunk.
 */
import { useEffect } from 'react';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { createDigitalEbooksCategoryChunkStore } from '@/modules/ebooks/lists/listChunks';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { useActions, useInjectDynamicStoreChunk, useValues } from '@/store';
import { Loader, LoadingError, ScreenLayoutWrapperElement } from '@/ui';
import { DigitalEbooksCategoryListView } from './DigitalEbooksCategoryListView';

/** All songbooks of one section of the feed. */
export default function EbooksCategoryScreen() {
  const { id = '', title } = useAppRoute<{ id: string; title: string }>();
  useNavHeader(title);
  const { chunk } = useInjectDynamicStoreChunk(id, (key) => createDigitalEbooksCategoryChunkStore(key, id));
  const [{ ebooks, page, isInitialLoading, isFetchingMore }] = useValues([chunk.getRoot]);
  const { restart, loadPage } = useActions({
    restart: chunk.actions.restart,
    loadPage: () => digitalEbooksThunk.fetchCategory(chunk),
  });
  useEffect(() => void loadPage(), [loadPage]);

  // `restart` has to come first: after `loadPage`, it would act on a chunk whose request is
  // already under way.
  function retry() {
    restart();
    void loadPage();
  }

  // Has to be checked before the page number, which is also 1 while the first page is loading, or
  // the error would appear too early.
  if (isInitialLoading) return <Loader isFullScreen />;
  // The first page has failed to load.
  if (page === 1) return <LoadingError onRetry={retry} />;
  return (
    <ScreenLayoutWrapperElement>
      <DigitalEbooksCategoryListView
        ebooks={ebooks}
        originScreen={Screen.ebooksCategoryMain}
        onEndReached={() => void loadPage()}
        isFetchingMore={isFetchingMore}
      />
    </ScreenLayoutWrapperElement>
  );
}
