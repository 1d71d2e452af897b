import { createExtendedStoreChunk, createMountKey } from '@/store';
import type { Ebook, EbookDetails, EbookRating } from '../ebookRecord';
import { createChunkContext } from '../screenChunk';

/** One opening of a songbook; its reviews screen shares it. */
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
      /** The average and the counts wait for the next load. */
      updateUserRating: (value: number, { rating }) => ({
        isRated: true,
        rating: rating && { ...rating, user_rating: value },
      }),
    },
  });

export type DetailsChunk = ReturnType<typeof createDetailsChunkStore>;
export const [DigitalEbookDetailsContext, useDigitalEbookDetailsChunk] = createChunkContext<DetailsChunk>();
