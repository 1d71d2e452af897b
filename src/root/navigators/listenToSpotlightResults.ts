import { handleOpenDeepLinkURL } from '@/modules/score/deepLinkThunks';
import { SearchApi } from '@/modules/spotlight/SearchApi';
import { store } from '@/store';

const openItem = (item: string) => store.dispatch(handleOpenDeepLinkURL(item, 'spotlight'));

let hasOpenedInitialItem = false;

/** Opens scores that the user selects in the system's search. The one that launched the app only opens once. */
export function listenToSpotlightResults() {
  if (!hasOpenedInitialItem) void SearchApi.getInitialSpotlightItem().then((item) => item && openItem(item));
  hasOpenedInitialItem = true;
  const subscription = SearchApi.addOnSpotlightItemOpenEventListener(openItem);
  return () => subscription.remove();
}
