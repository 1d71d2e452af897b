import { handleOpenDeepLinkURL } from '@/modules/score/deepLinkThunks';
import { SearchApi } from '@/modules/spotlight/SearchApi';
import { store } from '@/store';

const open = (item: string) => store.dispatch(handleOpenDeepLinkURL(item, 'spotlight'));

let hasOpenedInitialItem = false;

/** Opens scores that the user selects in the system's search. The one that launched the app only opens once. */
export function listenToSpotlightResults() {
  if (!hasOpenedInitialItem) void SearchApi.getInitialSpotlightItem().then((item) => item && open(item));
  hasOpenedInitialItem = true;
  const subscription = SearchApi.addOnSpotlightItemOpenEventListener(open);
  return () => subscription.remove();
}
