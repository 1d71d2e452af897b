import { translate } from '@/locale';

export interface HubListItem {
  id: number;
  title: string;
  alias: string;
  featured: boolean;
  icon: string;
}

export interface HubInfo extends HubListItem {
  /** How many scores the hub has. */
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

const newForYou: HubListItem = {
  id: HUB_NEW_FOR_YOU_ID,
  alias: 'new-for-you',
  featured: false,
  icon: 'icon-new-for-you',
  title: translate('hub_new_for_you.title'),
};

/** The hubs that stand first in every list, whatever the catalogue holds. */
const fixedHubs: HubListItem[] = [
  newForYou,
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

/** The app's own hub: its scores come from the search, so the service knows no info of it. */
export const hubNewForYouInfo: HubInfo = { ...newForYou, scores: 20, subscribed: null, subscribers: null };

export const addHubNewForYou = (hubs: HubListItem[]) => [...fixedHubs, ...hubs];
