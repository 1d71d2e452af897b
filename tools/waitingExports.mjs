// Exports that are part of the product although no screen uses them yet, grouped by reason. `npm run check` reports all
// other unused exports: delete them, or add them here.

const waiting = {
  'The kit has what any screen may draw': `
    BadgeWrapper BaseListCell NativeDataBottomSheet PaginationDots RadioButton RootViewTabletLayoutComponent
    TooltipContent TopModal brandLightColors haptic hubIcons randomBrandColor staticSafeArea style textHelpers
    useMaxSheetHeight`,

  'It passes on whole sets of what the platform draws': `
    Carousel ClipPath Defs Ellipse G Line Mask Pattern Polygon Polyline RadialGradient SafeAreaInsetsContext
    SafeAreaProvider Stop SvgImage SvgLinearGradient SvgRect SvgSymbol SvgText TSpan TextPath Use
    useBottomSheetInternal withSafeAreaInsets`,

  'The older slices answer more than their screens ask': `
    activateNetPromoterScoreModal changeActionSheetFiltersEbooks changeActionSheetModalRate
    changeDateInterstitialShownAt changeDialogData changeFcmToken changeFeedLoadingStatus changeHasMoreFeedPages
    changeNotificationModalState changeNotificationSetting clearFavoriteCourses clearFavoritesScores clearFeed
    getAppStateMaximizeCallback getConnectionStatus getDateInterstitialShownAt getFavoritesScoresTotalCount
    getFavoritesUpdatingStatus getFcmToken getFeed getFeedLoadingStatus getHasMoreFeedPages getHasUsedHQSoundStatus
    getLastTimeNotificationDialogShown getNotificationModalState getNotificationModalStatusByName getOrientation
    getSoundfontServerData getSoundfontSize getSoundfontToastVisibilityStatus hasOldLocalNotificationsUpdated
    replaceFeed reportFunnelStep resetRecentlyViewedEvents saveFeed setAppStateMaximizeCallback setAppStateNoAuth
    setAuthModalAction setUpdateNotificationsDate`,

  'A request to another service is put together from the parts of the client': `
    APIStatusCodes ApiClient HandledAPIStatusCodes baseResponseWithoutToken checkRequestStatus createApi
    createRequestUrl createhandleAPIError defaultRetryAmount defaultRetryDelay encodeBody fetchWithBody
    fetchWithoutBody getHash getKivoAppHeaders getMinRequiredAPIHeaders getResponseJSON getUrl headerValues
    isNetworkError isResponseOnExpiredToken isResponseOnOutdatedApp isResponseRateLimited isResponseRegular methods
    parseQueryString statusCodeNeedToUpdateClient toQueryString`,

  'The store knows more kinds of chunks than the features have, other places to keep them, and data that comes with the page': `
    TDataConverter TGenericExtendedStoreChunk TPersistenceStoreManager TQueryParam TStorageEngine
    TStoreGlobalPersistenceConfig TStoreRequest convertPageData createAppStore createListStoreChunk
    createPersistStorageContext createPersistenceStorageManager createStoreRequest getLoadableActionCreator
    getStateThunkValues persistConfig requestStoreChunk resetAppState setPersistStorageUser
    storePersistenceConfigService useConvertPageData useConvertSplashData useInjectMultipleStoreChunks useRequest`,

  'The score engine takes settings that no control offers': `
    fitMode metronomeMode notation pitchLimit playback playbackSpeedLimit scrollMode themeMode`,

  'Features of which the screens use a part': `
    clearParams fetchPreviewComment getCommentById getCurrentNoteSize getCurrentPlaybackPercentPosition
    getIsAnalyticsExp getIsTourQuizBasedFeedExp getKeySignatureTitle getScoreType getSortAsQueryParams logout
    removeComment resetSpotlightIndex showInfo simpleShare useIsFaceLiftExp useIsTourQuizBasedFeedExp
    useIsTourUpdateExp useNavigationListeners withNavigation`,
};

const names = new Set(Object.values(waiting).flatMap((text) => text.trim().split(/\s+/)));

/** Removes these exports from knip's report, and reports names that can be removed from this file. */
export default function leaveOutWaiting(report) {
  const { issues, counters, cwd, isProduction } = report;
  const settled = new Set(names);
  for (const kind of ['exports', 'types']) {
    for (const found of Object.values(issues[kind])) {
      for (const [key, { symbol }] of Object.entries(found)) {
        if (!names.has(symbol)) continue;
        settled.delete(symbol);
        delete found[key];
        counters[kind] -= 1;
      }
    }
  }
  if (!isProduction) return report;
  const path = 'tools/waitingExports.mjs';
  issues.exports[path] = Object.fromEntries(
    [...settled].map((name) => [
      name,
      { type: 'exports', filePath: `${cwd}/${path}`, workspace: '.', symbol: `${name}: remove it here`, fixes: [] },
    ]),
  );
  counters.exports += settled.size;
  return report;
}
