import { getAdvertisingInfo } from '@platform';
import { AppsFlyer, fcm, platform, buildConfig } from '@/core';
import { reportEvent, sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { analyticsServices } from './analyticsServices';
import { analyticsStoreChunk } from './analyticsStoreChunk';
import { appsFlyerEvent } from './appsFlyerEvent';

const { setAdvertisingId, setAppsFlyerUID, setConversionData } = analyticsStoreChunk.actions;
const { getAdvertisingId, getAppsFlyerUID, getProfile } = analyticsStoreChunk.props;

const sdkOptions = {
  devKey: buildConfig.attributionKey,
  isDebug: false,
  onDeepLinkListener: true,
  onInstallConversionDataListener: true,
  appId: buildConfig.appStoreId,
  /** Seconds that the user has to answer whether they may be tracked. */
  timeToWaitForATTUserAuthorization: 240,
};

/** The push token tells attribution when the app is gone. */
async function setUninstallAppsflyerToken() {
  try {
    const token = await (platform.isIos ? fcm().getAPNSToken() : fcm().getToken());
    if (token) AppsFlyer.updateServerUninstallToken(token, () => reportEvent('appsflyerUninstallInit'));
    else reportEvent('appsflyerUninstallInitEmptyToken');
  } catch {
    reportEvent('uninstallAppsflyerSetAndroidTokenError');
  }
}

/** A request that fails is made again at the next start or sign-in. */
const link = (uid: string | null, advertisingId?: string | null) =>
  analyticsServices.linkAppsFlyer(uid, advertisingId).catch(() => {});

const linkInstallation =
  (uid: string): Thunk<Promise<void>> =>
  async (dispatch) => {
    const { id, isAdTrackingLimited } = await getAdvertisingInfo().catch(() => ({
      id: undefined,
      isAdTrackingLimited: true,
    }));
    const advertisingId = isAdTrackingLimited ? undefined : id;
    if (advertisingId) dispatch(setAdvertisingId(advertisingId));
    await link(uid, advertisingId);
  };

const initAppsFlyerSdkThunk = (): Thunk => (dispatch) => {
  const onStarted = () => {
    void setUninstallAppsflyerToken();
    AppsFlyer.getAppsFlyerUID((error, uid) => {
      if (error || !uid) {
        sendMessage('iniAppsFlyerSdk', new Error('Failed to get AppsFlyer UID'));
        return;
      }
      dispatch(setAppsFlyerUID(uid));
      void dispatch(linkInstallation(uid));
      appsFlyerEvent('appStart');
    });
  };
  try {
    AppsFlyer.initSdk(sdkOptions, onStarted, (error) => sendMessage('errorAppsflyer', error));
  } catch (error) {
    sendMessage('iniAppsFlyerSdk', error);
  }
};

/** Only the first report counts: where the user came from doesn't change. */
const listenToConversion = (): Thunk => (dispatch) => {
  const stop = AppsFlyer.onInstallConversionData(({ data }) => {
    dispatch(setConversionData(data));
    stop();
  });
};

export const analyticsThunks = {
  /** Starts attribution: which advertisement or link brought this user. */
  initAppsFlyerThunk: (): Thunk => (dispatch, getState) => {
    try {
      dispatch(listenToConversion());
      const { userId } = getProfile(getState());
      const start = () => dispatch(initAppsFlyerSdkThunk());
      if (userId) AppsFlyer.setCustomerUserId(String(userId), start);
      else start();
    } catch (error) {
      sendMessage('initAppsFlyer', error);
    }
  },

  /** The installation belongs to the user who has signed in. */
  reLinkAppsFlyerThunk: (): Thunk => (_, getState) => {
    try {
      void link(getAppsFlyerUID(getState()), getAdvertisingId(getState()));
    } catch (error) {
      sendMessage('reLinkAppsFlyer', error);
    }
  },
};
