import { tabNavigators as tabs } from '@/modules/navigation/screenNames';

/** Names of the tabs, in their order on screen. */
export const tabNames = [tabs.browse, tabs.learn, tabs.ebooks, tabs.library, tabs.profile] as const;
export type TabName = (typeof tabNames)[number];
