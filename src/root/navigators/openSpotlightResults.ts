import { handleOpenDeepLinkURL } from '@/modules/score/deepLinkThunks';
import { SearchApi } from '@/modules/spotlight/SearchApi';
import { store } from '@/store';

const open = (item: string) => store.dispatch(handleOpenDeepLinkURL(item, 'spotlight'));

let hasOpenedFirst = false;

/** Opens the scores that the user finds with the search of the system. The one that launched the app opens once. */
export function openSpotlightResults() {
  if (!hasOpenedFirst) void SearchApi.getInitialSpotlightItem().then((item) => item && open(item));
  hasOpenedFirst = true;
  const subscription = SearchApi.addOnSpotlightItemOpenEventListener(open);
  return () => subscription.remove();
}
