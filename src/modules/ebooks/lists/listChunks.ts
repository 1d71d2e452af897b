/*
 * Creates the state of the screens that list songbooks: a section, the favorites and the similar
 * books. Each call gives a new chunk with its own mount key and read tracker, which the thunks use
 * together. Besides the actions written here, the chunks have setters for their fields, such as
 * `setIsFetchingMore`.
 */
import { createReadTracker } from '@/api';
import { createExtendedStoreChunk, createMountKey } from '@/store';
import type { Ebook } from '../ebookRecord';
import { isLastPage } from '../ebookServices';

/** `page` is the next page to request. */
const paging = { page: 1, isFetchingMore: false, didEndReached: false };

/** Adds a read tracker to a chunk. Each chunk needs its own, because the same list can be open several times. */
const withReadTracker = <Chunk extends object>(chunk: Chunk) =>
  Object.assign(chunk, { readTracker: createReadTracker() });

export const createDigitalEbooksCategoryChunkStore = (key: string, categoryId: string) =>
  withReadTracker(
    createExtendedStoreChunk(createMountKey(key))({
      owner: 'screen',
      initialState: { ...paging, categoryId, isInitialLoading: true, ebooks: [] as Ebook[] },
      actions: {
        // Whether the list has ended depends on the new page alone, not on the total. With 45
        // books, `page` goes from 1 to 4, and the third call, with 5 items, sets `didEndReached`.
        addPage: (items: Ebook[], { ebooks, page }) => ({
          ebooks: [...ebooks, ...items],
          page: page + 1,
          didEndReached: isLastPage(items),
        }),
        // Clears both flags, because the same action ends a first load and a later one.
        endLoading: () => ({ isInitialLoading: false, isFetchingMore: false }),
        /** Shows the spinner again when the user retries a failed first page. */
        restart: () => ({ isInitialLoading: true }),
      },
    }),
  );

/**
 * Only the `ebooks` state has a list of books in `data`, so code has to check `type` before it
 * reads them.
 */
type ListState<OtherState> = { type: 'initialLoading' } | { type: 'ebooks'; data: Ebook[] } | OtherState;
type FavoritesState = ListState<{ type: 'emptySearch' | 'failed' }>;
type SimilarState = ListState<{ type: 'error'; data: string }>;

/**
 * Has no paging fields, because each load replaces the whole list.
 */
export const createDigitalEbookFavoritesChunkStore = (key: string) =>
  withReadTracker(
    createExtendedStoreChunk(createMountKey(key))({
      owner: 'screen',
      initialState: { searchText: '', isSearching: false, state: { type: 'initialLoading' } as FavoritesState },
      actions: { clearSearch: () => ({ searchText: '' }) },
    }),
  );

export const createDigitalEbooksSimilarChunkStore = (key: string, ebookId: number) =>
  withReadTracker(
    createExtendedStoreChunk(createMountKey(key))({
      owner: 'screen',
      initialState: { ...paging, ebookId, state: { type: 'initialLoading' } as SimilarState },
      actions: {
        // The first page replaces the `initialLoading` or `error` state, and later pages are
        // appended to the books. This also clears `isFetchingMore`, so a successful load needs no
        // second action. A first page of 20 gives 20 books and `page` 2, and 8 more give 28 books
        // and the end of the list.
        setNewState: (items: Ebook[], { state, page }) => ({
          state: { type: 'ebooks' as const, data: state.type === 'ebooks' ? [...state.data, ...items] : items },
          page: page + 1,
          didEndReached: isLastPage(items),
          isFetchingMore: false,
        }),
      },
    }),
  );

/**
 * These types are derived from the functions above, so a changed field or action shows up in the
 * thunks when types are checked.
 */
export type CategoryChunk = ReturnType<typeof createDigitalEbooksCategoryChunkStore>;
export type FavoritesChunk = ReturnType<typeof createDigitalEbookFavoritesChunkStore>;
export type SimilarChunk = ReturnType<typeof createDigitalEbooksSimilarChunkStore>;
