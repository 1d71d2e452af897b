import { ebookCatalogueThunks } from './catalogue/ebookCatalogueThunks';
import { ebookDetailsThunks } from './details/ebookDetailsThunks';
import { ebookListThunks } from './lists/ebookListThunks';
import { ebookReviewsThunks } from './reviews/ebookReviewsThunks';

/** All actions of the songbook screens. Those that change the state of a single screen take its chunk. */
export const digitalEbooksThunk = {
  ...ebookCatalogueThunks,
  ...ebookDetailsThunks,
  ...ebookListThunks,
  ...ebookReviewsThunks,
};
