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

const listeners = {
  spotlightSearchItemTapped: createListeners<[id: string]>(),
  appHistorySearchItemTapped: createListeners<[id: string]>(),
};

/** Simulates a tap on a result of the system's search. */
export const simulateSearchResultTap = listeners.spotlightSearchItemTapped.emit;

/** The system's search on iOS. Browsers have none, so changes to its index are only recorded. */
export const Spotlight = {
  ...createRecordedInterface('Spotlight', {
    indexItems: async (_items: SpotlightItem[]) => {},
    deleteItemsWithIdentifiers: async (_ids: string[]) => {},
    deleteItemsInDomains: async (_domains: string[]) => {},
    deleteAllItems: async () => {},
    createUserActivity: async (_item: SpotlightItem) => {},
    getInitialSpotlightItem: async () => startParameters.searchItem ?? null,
    getInitialAppHistoryItem: async (): Promise<string | null> => null,
  }),
  addListener: (event: SpotlightEvent, listener: (id: string) => void) => ({ remove: listeners[event].add(listener) }),
};
