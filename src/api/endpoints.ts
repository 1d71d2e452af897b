import { settings } from '@/core';

export const apiConstants = { apiProdUrl: settings.apiBaseUrl };

/** The paths of the service's API, each to be put behind its base URL. */
export const apiEndpoints = {
  favoritesCollectionEndpoint: '/collection/favorites',
  scoreSearchEndpoint: '/score/search',
  scoreInfoEndpoint: '/score/info',
  scoreViewEndpoint: '/score/view',
  scoreShareEndpoint: '/score/share',
  scoreSetsEndpoint: '/score/sets',
  setCollectionEndpoint: '/collection/set',
  setsCollectionEndpoint: '/collection/sets',
  userCollectionEndpoint: '/collection/uploaded',
  questionnaireEndpoint: '/components/questionnaire',
  artistInfoEndpoint: '/artist/info',
  compositionInfoEndpoint: '/song/info',
  scoreDownloadEndpoint: '/score/download',
  coursesSectionsEndpoint: '/course/section',
  coursesSearchEndpoint: '/course/search',
  coursesInfoEndpoint: '/course/info',
  courseContentEndpoint: '/course/content',
  courseFavoriteEndpoint: '/course/favorite',
  courseCommentEndpoint: '/course/comment',
  courseProgressLessonEndpoint: '/course/progress/lesson',
  courseRateEndpoint: '/rating/course',
  courseFeedbackEndpoint: '/course/feedback',
  ebookSectionsEndpoint: '/ebook/section/list',
  ebookSectionEndpoint: '/ebook/section/info',
  ebookSearchEndpoint: '/ebook/search',
  ebookInfoEndpoint: '/ebook/info',
  ebookSimilarEndpoint: '/ebook/similar',
  ebookContentEndpoint: '/ebook/url/full',
  ebookFavoriteEndpoint: '/ebook/favorite',
  ebookCommentEndpoint: '/ebook/comment',
  ebookRateEndpoint: '/rating/ebook',
  authLoginEndpoint: '/auth/login',
  authRefresh: '/auth/refresh',
  commonHello: '/common/hello',
  commentsEndpoint: '/score/comment',
  contentLikeEndpoint: '/content/like',
  contentReportEndpoint: '/content/report',
  previewCommentEndpoint: '/score/preview-comment',
  userFeedDashboardEndpoint: '/user/feed/dashboard',
  userFeedNotificationCountEndpoint: '/user/feed/notification-count',
  userProfileInfoEndpoint: '/user/profile/info',
  userProfileStatisticsEndpoint: '/user/profile/statistics',
  userFollowerSubscribeEndpoint: '/user/follower/subscribe',
  userFollowerEndpoint: '/user/follower/follower',
  userFollowingEndpoint: '/user/follower/following',
  userMeEndpoint: '/user/me',
  userAttributesEndpoint: '/user/attributes',
  soundfont: '/score/soundfont',
  hubListEndpoint: '/hub/list',
  hubInfoEndpoint: '/hub/info',
  hubScoresEndpoint: '/hub/scores',
  hubSubscribeEndpoint: '/subscription/hub',
  hubScorePersonalEndpoint: '/score/personal',
  rateScoreEndpoint: '/rating/score',
  rtSendEventsEndpoint: '/analytics/rt',
} as const;

export const statusCodeOk = 200;
/** The service no longer speaks with an app this old. */
export const statusCodeNeedToUpdateClient = 426;
export const methods = { post: 'post', get: 'get' } as const;
/** In milliseconds, as all times here. */
export const defaultRequestTimeout = 15_000;
export const defaultRetryAmount = 2;
export const defaultRetryDelay = 2000;
