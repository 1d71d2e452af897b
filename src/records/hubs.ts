import { translate } from '@/locale';

export interface HubListItem {
  id: number;
  title: string;
  alias: string;
  featured: boolean;
  icon: string;
}

export interface HubInfo extends HubListItem {
  /** Number of scores in the hub. */
  scores: number;
  subscribers: number | null;
  subscribed: boolean | null;
}

export const HUB_NEW_FOR_YOU_ID = 9999;
export const HUB_POPULAR_ID = 111;
export const HUB_FOR_YOU_ID = 538;

export const isHubNewForYou = (id: number) => id === HUB_NEW_FOR_YOU_ID;
export const isHubPopular = (id: number) => id === HUB_POPULAR_ID;
export const isHubSelectedForYou = (id: number) => id === HUB_FOR_YOU_ID;

const newForYouHub: HubListItem = {
  id: HUB_NEW_FOR_YOU_ID,
  alias: 'new-for-you',
  featured: false,
  icon: 'icon-new-for-you',
  title: translate('hub_new_for_you.title'),
};

/** Hubs that the app adds at the start of the service's list. */
const fixedHubs: HubListItem[] = [
  newForYouHub,
  {
    id: HUB_POPULAR_ID,
    alias: 'top100view',
    featured: false,
    icon: 'icon-top-100-view',
    title: translate('hub_popular.title'),
  },
  {
    id: HUB_FOR_YOU_ID,
    alias: 'selected-for-you',
    featured: false,
    icon: 'icon-selected-for-you',
    title: translate('hub_popular.noAuthTitle'),
  },
];

/** Info about the new-for-you hub. The service has none, because the app finds the scores of this hub by a search. */
export const hubNewForYouInfo: HubInfo = { ...newForYouHub, scores: 20, subscribed: null, subscribers: null };

/** Adds all `fixedHubs`, not only the new-for-you hub. */
export const addHubNewForYou = (hubs: HubListItem[]) => [...fixedHubs, ...hubs];
