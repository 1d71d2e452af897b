import { createRecordedInterface } from '../deviceHooks';
import { createListeners } from '../listeners';
import { startParameters } from '../startParameters';

export interface SpotlightItem {
  uniqueIdentifier: string;
  title: string;
  domain: string;
  contentDescription?: string;
  thumbnail?: { uri: string };
}

type SpotlightEvent = 'spotlightSearchItemTapped' | 'appHistorySearchItemTapped';

const items = new Map<string, SpotlightItem>();
const listeners = {
  spotlightSearchItemTapped: createListeners<[id: string]>(),
  appHistorySearchItemTapped: createListeners<[id: string]>(),
};

/** Simulates a tap on a result of the system's search. */
export const simulateSearchResultTap = listeners.spotlightSearchItemTapped.emit;

const remove = (isGone: (item: SpotlightItem) => boolean) =>
  [...items.values()].filter(isGone).forEach(({ uniqueIdentifier }) => items.delete(uniqueIdentifier));

/** The system's search on iOS, which finds scores that the app has shown. */
export const Spotlight = {
  ...createRecordedInterface('Spotlight', {
    indexItems: async (entries: SpotlightItem[]) =>
      entries.forEach((entry) => items.set(entry.uniqueIdentifier, entry)),
    deleteItemsWithIdentifiers: async (ids: string[]) =>
      remove(({ uniqueIdentifier }) => ids.includes(uniqueIdentifier)),
    deleteItemsInDomains: async (domains: string[]) => remove(({ domain }) => domains.includes(domain)),
    deleteAllItems: async () => items.clear(),
    createUserActivity: async (_item: SpotlightItem) => {},
    getInitialSpotlightItem: async () => startParameters.searchItem ?? null,
    getInitialAppHistoryItem: async (): Promise<string | null> => null,
  }),
  addListener: (event: SpotlightEvent, listener: (id: string) => void) => ({ remove: listeners[event].add(listener) }),
};
