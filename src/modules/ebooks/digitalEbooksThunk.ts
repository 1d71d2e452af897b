import { catalogueThunks } from './catalogue/catalogueThunks';
import { detailsThunks } from './details/detailsThunks';
import { listThunks } from './lists/listThunks';
import { reviewsThunks } from './reviews/reviewsThunks';

/** All actions of the songbook screens. Those that change the state of a single screen take its chunk. */
export const digitalEbooksThunk = { ...catalogueThunks, ...detailsThunks, ...listThunks, ...reviewsThunks };
