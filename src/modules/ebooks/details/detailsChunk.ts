import { createExtendedStoreChunk, createMountKey } from '@/store';
import type { Ebook, EbookDetails, EbookRating } from '../ebookRecord';
import { createStoreChunkContext } from '../screenChunk';

/** State of an open songbook, shared by its details and its reviews screen. */
export const createDetailsChunkStore = (chunkKey: string, ebookId: number) =>
  createExtendedStoreChunk(createMountKey(chunkKey))({
    owner: 'screen',
    initialState: {
      ebookId,
      isInitialLoading: true,
      ebook: null as EbookDetails | null,
      similarEbooks: [] as Ebook[],
      isFavorite: false,
      isUpdatingFavorite: false,
      rating: null as EbookRating | null,
      isRated: false,
      isUpdatingRating: false,
    },
    actions: {
      setDetails: (ebook: EbookDetails) => ({
        ebook,
        similarEbooks: ebook.similarEbooks ?? [],
        isFavorite: ebook.is_favorite,
        isRated: !!ebook.rating.user_rating,
        rating: ebook.rating,
      }),
      /** Sets the user's own rating. The average and the counts stay the same until the book is loaded again. */
      updateUserRating: (value: number, { rating }) => ({
        isRated: true,
        rating: rating && { ...rating, user_rating: value },
      }),
    },
  });

export type DetailsChunk = ReturnType<typeof createDetailsChunkStore>;
export const [DigitalEbookDetailsContext, useDigitalEbookDetailsChunk] = createStoreChunkContext<DetailsChunk>();
