import { handleOpenDeepLinkURL } from '@/modules/score/deepLinkThunks';
import { SearchApi } from '@/modules/spotlight/SearchApi';
import { store } from '@/store';

const openItem = (link: string) => store.dispatch(handleOpenDeepLinkURL(link, 'spotlight'));

let hasOpenedInitialItem = false;

/** Opens scores that the user selects in the system's search. The one that launched the app only opens once. */
export function listenToSpotlightResults() {
  if (!hasOpenedInitialItem) void SearchApi.getInitialSpotlightItem().then((link) => link && openItem(link));
  hasOpenedInitialItem = true;
  const subscription = SearchApi.addOnSpotlightItemOpenEventListener(openItem);
  return () => subscription.remove();
}
