/*
 * Wraps the platform's Spotlight bridge for the iPhone's system search. Items pass through
 * toPlainItem before they are indexed or recorded as app history, while deletions and lookups go
 * straight to the bridge. Subscriptions for tapped search results are remembered by listener, so
 * that a listener can later be removed by passing the same function again.
 */
import { Image } from 'react-native';
import { Spotlight, type SpotlightItem } from '@platform';
import { createStateOutsideStore } from '@/store';

type Listener = (identifier: string) => void;

/** Converts an item to plain data, and its picture to a URL, as the system can't read anything else. */
function toPlainItem(item: SpotlightItem): SpotlightItem {
  const copy: SpotlightItem = JSON.parse(JSON.stringify(item));
  // The picture is taken from the original item, not from its JSON copy. Without a thumbnail,
  // nothing is resolved.
  return { ...copy, thumbnail: item.thumbnail && Image.resolveAssetSource(item.thumbnail) };
}

const { subscriptions } = createStateOutsideStore('device', () => ({
  subscriptions: new WeakMap<Listener, { remove: () => void }>(),
}));

/** Adds items to the iPhone's system search, and reports which results the user taps. */
export const SearchApi = {
  indexSpotlightItem: (item: SpotlightItem): Promise<void> => SearchApi.indexSpotlightItems([item]),
  indexSpotlightItems: (items: SpotlightItem[]) => Spotlight.indexItems(items.map(toPlainItem)),
  deleteSpotlightItemsWithIdentifiers: (ids: string[]) => Spotlight.deleteItemsWithIdentifiers(ids),
  deleteSpotlightItemsInDomains: (domains: string[]) => Spotlight.deleteItemsInDomains(domains),
  deleteAllSpotlightItems: () => Spotlight.deleteAllItems(),
  getInitialSpotlightItem: () => Spotlight.getInitialSpotlightItem(),
  addOnSpotlightItemOpenEventListener(listener: Listener) {
    const subscription = Spotlight.addListener('spotlightSearchItemTapped', listener);
    subscriptions.set(listener, subscription);
    return subscription;
  },
  // Needs the very function that was added. For an unknown listener the lookup gives undefined,
  // and nothing happens.
  removeOnSpotlightItemOpenEventListener: (listener: Listener) => subscriptions.get(listener)?.remove(),

  indexAppHistoryItem: (item: SpotlightItem) => Spotlight.createUserActivity(toPlainItem(item)),
  getInitialAppHistoryItem: () => Spotlight.getInitialAppHistoryItem(),
  addOnAppHistoryItemOpenEventListener: (listener: Listener) =>
    void Spotlight.addListener('appHistorySearchItemTapped', listener),
};
