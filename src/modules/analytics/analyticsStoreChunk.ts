import { createExtendedStoreChunk, getOwnersByKey } from '@/store';

interface Size {
  width: number;
  height: number;
}

const device = {
  profile: {
    isAuthorized: false,
    userId: null as number | null,
    email: null as string | null,
    trackingId: null as string | null,
  },
  screenData: null as Size | null,
  settings: { isConnected: false, orientation: null as string | null, connection: null as string | null },
  navigation: { previousScreenName: null as string | null, currentScreenName: null as string | null },
  locale: null as string | null,
  marketing: {
    startMode: null as string | null,
    launchCount: 0,
    isHubsEnabled: false,
    quizAnswers: [] as string[],
    quizQuestions: [] as (string | undefined)[],
  },
  ab: { sessionId: null as string | null, unifiedId: null as string | null },
  /** Id of this installation in the attribution service. */
  appsFlyerUID: null as string | null,
  advertisingId: null as string | null,
  /** What led to the installation, such as an ad, according to the attribution service. */
  conversionData: null as Record<string, unknown> | null,
};

const user = {
  /** Status of the permission to track the user, such as "denied". Null until they have answered. */
  trackingTransparencyStatus: null as string | null,
};

/** Data for analytics events. Most of it is copied from other chunks. */
export const analyticsStoreChunk = createExtendedStoreChunk('analytics')({
  owner: getOwnersByKey({ device, user }),
  initialState: { ...device, ...user },
  persist: ['trackingTransparencyStatus'],
});
