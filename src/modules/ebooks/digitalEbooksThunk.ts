import { catalogueThunks } from './catalogue/catalogueThunks';
import { detailsThunks } from './details/detailsThunks';
import { listThunks } from './lists/listThunks';
import { reviewsThunks } from './reviews/reviewsThunks';

/** What the songbook screens can ask for. A member that works on one screen's state takes that screen's chunk. */
export const digitalEbooksThunk = { ...catalogueThunks, ...detailsThunks, ...listThunks, ...reviewsThunks };
