/*
 * Creates the chunk for the songbook in the route and shares it with the details and reviews
 * screens through a context. Both must render inside this provider to use the same songbook state.
 */
import { createDetailsChunkStore, DigitalEbookDetailsContext } from '@/modules/ebooks/details/detailsChunk';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { useInjectDynamicStoreChunk } from '@/store';
import { EbooksReviewsScreen } from '../reviews/EbooksReviewsScreen';
import { DetailsScreen } from './DetailsScreen';

const screens: ScreenEntry[] = [
  { name: Screen.ebookDetails, component: DetailsScreen },
  { name: Screen.ebooksReviewsScreen, component: EbooksReviewsScreen },
];

/** Stack with the details and the reviews of a songbook. Both screens share the songbook's rating. */
export default function EbooksDetailsScreen() {
  const { id = 0 } = useAppRoute<{ id: number }>();
  // For ID 402 the requested name is `details_ebook_402`. The store is built with the key that the
  // hook passes back.
  const { chunk } = useInjectDynamicStoreChunk(`details_ebook_${id}`, (key) => createDetailsChunkStore(key, id));
  return (
    <DigitalEbookDetailsContext value={chunk}>
      <StackNavigator screens={screens} />
    </DigitalEbookDetailsContext>
  );
}
