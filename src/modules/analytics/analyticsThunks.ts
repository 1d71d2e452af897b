import { getAdvertisingInfo } from '@platform';
import { AppsFlyer, fcm, platform, buildTimeConfig } from '@/core';
import { reportEvent, sendMessage } from '@/reporting';
import { getStoreValue, store, type Thunk } from '@/store';
import { analyticsServices } from './analyticsServices';
import { analyticsStoreChunk } from './analyticsStoreChunk';
import { appsFlyerEvent } from './appsFlyerEvent';

const { setAdvertisingId, setAppsFlyerUID, setConversionData } = analyticsStoreChunk.actions;
const { getAdvertisingId, getAppsFlyerUID, getProfile } = analyticsStoreChunk.props;

const sdkOptions = {
  devKey: buildTimeConfig.attributionKey,
  isDebug: false,
  onDeepLinkListener: true,
  onInstallConversionDataListener: true,
  appId: buildTimeConfig.appStoreId,
  /** Time in seconds to wait for the user's answer about tracking. */
  timeToWaitForATTUserAuthorization: 240,
};

/** Sends the push token to the attribution service, which uses it to detect that the app was uninstalled. */
async function setUninstallAppsflyerToken() {
  try {
    const token = await (platform.isIos ? fcm().getAPNSToken() : fcm().getToken());
    if (token) AppsFlyer.updateServerUninstallToken(token, () => reportEvent('appsflyerUninstallInit'));
    else reportEvent('appsflyerUninstallInitEmptyToken');
  } catch {
    reportEvent('uninstallAppsflyerSetAndroidTokenError');
  }
}

/** Links the installation to the user. If that fails, the next start or sign-in tries again. */
const linkToUser = (installationId: string | null, advertisingId?: string | null) =>
  analyticsServices.linkAppsFlyer(installationId, advertisingId).catch(() => {});

async function linkInstallation(installationId: string) {
  const { id, isAdTrackingLimited } = await getAdvertisingInfo().catch(() => ({
    id: undefined,
    isAdTrackingLimited: true,
  }));
  const advertisingId = isAdTrackingLimited ? undefined : id;
  if (advertisingId) store.dispatch(setAdvertisingId(advertisingId));
  await linkToUser(installationId, advertisingId);
}

const initAppsFlyerSdkThunk = (): Thunk => (dispatch) => {
  const onStarted = () => {
    void setUninstallAppsflyerToken();
    AppsFlyer.getAppsFlyerUID((error, installationId) => {
      if (error || !installationId) {
        sendMessage('iniAppsFlyerSdk', new Error('Failed to get AppsFlyer UID'));
        return;
      }
      dispatch(setAppsFlyerUID(installationId));
      void linkInstallation(installationId);
      appsFlyerEvent('appStart');
    });
  };
  try {
    AppsFlyer.initSdk(sdkOptions, onStarted, (error) => sendMessage('errorAppsflyer', error));
  } catch (error) {
    sendMessage('iniAppsFlyerSdk', error);
  }
};

/** Stores what led to the installation, such as an ad. Ignores later reports, because the cause doesn't change. */
function listenToConversion() {
  const unsubscribe = AppsFlyer.onInstallConversionData(({ data }) => {
    store.dispatch(setConversionData(data));
    unsubscribe();
  });
}

export const analyticsThunks = {
  /** Starts attribution, which finds out which ad or link has led the user to the app. */
  initAppsFlyerThunk: (): Thunk => (dispatch, getState) => {
    try {
      listenToConversion();
      const { userId } = getProfile(getState());
      const initSdk = () => dispatch(initAppsFlyerSdkThunk());
      if (userId) AppsFlyer.setCustomerUserId(String(userId), initSdk);
      else initSdk();
    } catch (error) {
      sendMessage('initAppsFlyer', error);
    }
  },

  /** Links the installation to the user who has just signed in. */
  reLinkAppsFlyerThunk: (): Thunk => () => {
    try {
      void linkToUser(getStoreValue(getAppsFlyerUID), getStoreValue(getAdvertisingId));
    } catch (error) {
      sendMessage('reLinkAppsFlyer', error);
    }
  },
};
