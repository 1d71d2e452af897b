import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { globalStorage, store } from '@/store';

/** The tours aren't built yet: whoever would see one has finished it at once. */
export function skipTour() {
  marketingStorage.set('tourInstallshown', true);
  globalStorage.set('isDeepLinkEnabled', true);
  store.dispatch(marketingStoreChunk.actions.setTourUpdateId(tourId));
}
