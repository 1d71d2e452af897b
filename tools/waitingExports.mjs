// Exports that are part of the product although no screen uses them yet, grouped by reason. `npm run check` reports all
// other unused exports: delete them, or add them here.

const unusedExports = {
  'Components and helpers of the UI library for any screen': `
    BadgeWrapper BaseListCell NativeDataBottomSheet PaginationDots RadioButton RootViewTabletLayoutComponent
    TooltipContent TopModal brandLightColors haptic hubIcons randomBrandColor staticSafeArea style textHelpers
    useMaxSheetHeight`,

  'Complete sets of platform components that the UI library re-exports': `
    Carousel ClipPath Defs Ellipse G Line Mask Pattern Polygon Polyline RadialGradient SafeAreaInsetsContext
    SafeAreaProvider Stop SvgImage SvgLinearGradient SvgRect SvgSymbol SvgText TSpan TextPath Use
    useBottomSheetInternal withSafeAreaInsets`,

  'Actions and selectors of legacy slices': `
    activateNetPromoterScoreModal changeActionSheetFiltersEbooks changeActionSheetModalRate
    changeDateInterstitialShownAt changeDialogData changeFcmToken changeFeedLoadingStatus changeHasMoreFeedPages
    changeNotificationModalState changeNotificationSetting clearFavoriteCourses clearFavoritesScores clearFeed
    getAppStateMaximizeCallback getConnectionStatus getDateInterstitialShownAt getFavoritesScoresTotalCount
    getFavoritesUpdatingStatus getFcmToken getFeed getFeedLoadingStatus getHasMoreFeedPages getHasUsedHQSoundStatus
    getLastTimeNotificationDialogShown getNotificationModalState getNotificationModalStatusByName getOrientation
    getSoundfontServerData getSoundfontSize getSoundfontToastVisibilityStatus hasOldLocalNotificationsUpdated
    replaceFeed reportFunnelStep saveFeed setAppStateMaximizeCallback setAppStateNoAuth
    setAuthModalAction setUpdateNotificationsDate`,

  'Parts of the API client for requests to another service': `
    APIStatusCodes ApiClient HandledAPIStatusCodes baseResponse baseResponseWithoutBody baseResponseWithoutToken
    checkRequestStatus createApi createRequestUrl createhandleAPIError defaultRetryAmount defaultRetryDelay
    encodeBody fetchWithBody fetchWithoutBody getHash getKivoAppHeaders getMinRequiredAPIHeaders getResponseJSON
    getUrl headerValues isNetworkError isResponseOnExpiredToken isResponseOnOutdatedApp isResponseRateLimited
    isResponseRegular methods parseQueryString statusCodeNeedToUpdateClient toQueryString`,

  'Other kinds of chunks and storage, and data that comes with the page': `
    TDataConverter TGenericExtendedStoreChunk TPersistenceStoreManager TQueryParam TStorageEngine
    TStoreGlobalPersistenceConfig TStoreRequest convertPageData createAppStore createListStoreChunk
    createPersistStorageContext createPersistenceStorageManager createStoreRequest getLoadableActionCreator
    getStateThunkValues persistConfig requestStoreChunk resetAppState setPersistStorageUser
    storePersistenceConfigService useConvertPageData useConvertSplashData useInjectMultipleStoreChunks useRequest`,

  'Settings of the score engine without a control': `
    fitMode metronomeMode notation pitchLimit playbackSpeedLimit scrollMode themeMode`,

  'Parts of features that no screen uses': `
    clearParams fetchPreviewComment getCommentById getCurrentNoteSize getCurrentPlaybackPercentPosition
    getIsAnalyticsExp getIsTourQuizBasedFeedExp getKeySignatureTitle getScoreType getSortAsQueryParams logout
    removeComment resetSpotlightIndex showInfo simpleShare useIsFaceLiftExp useIsTourQuizBasedFeedExp
    useIsTourUpdateExp useNavigationListeners withNavigation`,
};

const names = new Set(Object.values(unusedExports).flatMap((text) => text.trim().split(/\s+/)));

/** Removes these exports from knip's report, and reports names that can be removed from this file. */
export default function excludeUnusedExports(report) {
  const { issues, counters, cwd, isProduction } = report;
  const obsoleteNames = new Set(names);
  for (const kind of ['exports', 'types']) {
    for (const fileIssues of Object.values(issues[kind])) {
      for (const [key, { symbol }] of Object.entries(fileIssues)) {
        if (!names.has(symbol)) continue;
        obsoleteNames.delete(symbol);
        delete fileIssues[key];
        counters[kind] -= 1;
      }
    }
  }
  if (!isProduction) return report;
  const path = 'tools/waitingExports.mjs';
  issues.exports[path] = Object.fromEntries(
    [...obsoleteNames].map((name) => [
      name,
      { type: 'exports', filePath: `${cwd}/${path}`, workspace: '.', symbol: `${name}: remove it here`, fixes: [] },
    ]),
  );
  counters.exports += obsoleteNames.size;
  return report;
}
