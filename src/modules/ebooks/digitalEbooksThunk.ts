import { ebookCatalogueThunks } from './catalogue/ebookCatalogueThunks';
import { ebookDetailsThunks } from './details/ebookDetailsThunks';
import { ebookListThunks } from './lists/ebookListThunks';
import { ebookReviewsThunks } from './reviews/ebookReviewsThunks';

/** Actions of the songbook screens that have to be dispatched. Those for the state of one screen take its chunk. */
export const digitalEbooksThunk = {
  ...ebookCatalogueThunks,
  ...ebookDetailsThunks,
  ...ebookListThunks,
  ...ebookReviewsThunks,
};
