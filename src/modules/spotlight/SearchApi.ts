import { Image } from 'react-native';
import { Spotlight, type SpotlightItem } from '@platform';
import { createModuleState } from '@/store';

type Listener = (identifier: string) => void;

/** Only plain data reaches the system, and a picture as the address where the system finds it. */
function prepare(item: SpotlightItem): SpotlightItem {
  const copy: SpotlightItem = JSON.parse(JSON.stringify(item));
  return { ...copy, thumbnail: item.thumbnail && Image.resolveAssetSource(item.thumbnail) };
}

const { subscriptions } = createModuleState('device', () => ({
  subscriptions: new WeakMap<Listener, { remove: () => void }>(),
}));

/** The search of an iPhone: what it finds, and which result the user has tapped. */
export const SearchApi = {
  indexSpotlightItem: (item: SpotlightItem): Promise<void> => SearchApi.indexSpotlightItems([item]),
  indexSpotlightItems: (items: SpotlightItem[]) => Spotlight.indexItems(items.map(prepare)),
  deleteSpotlightItemsWithIdentifiers: (ids: string[]) => Spotlight.deleteItemsWithIdentifiers(ids),
  deleteSpotlightItemsInDomains: (domains: string[]) => Spotlight.deleteItemsInDomains(domains),
  deleteAllSpotlightItems: () => Spotlight.deleteAllItems(),
  getInitialSpotlightItem: () => Spotlight.getInitialSpotlightItem(),
  addOnSpotlightItemOpenEventListener(listener: Listener) {
    const subscription = Spotlight.addListener('spotlightSearchItemTapped', listener);
    subscriptions.set(listener, subscription);
    return subscription;
  },
  removeOnSpotlightItemOpenEventListener: (listener: Listener) => subscriptions.get(listener)?.remove(),

  indexAppHistoryItem: (item: SpotlightItem) => Spotlight.createUserActivity(prepare(item)),
  getInitialAppHistoryItem: () => Spotlight.getInitialAppHistoryItem(),
  addOnAppHistoryItemOpenEventListener: (listener: Listener) =>
    void Spotlight.addListener('appHistorySearchItemTapped', listener),
};
