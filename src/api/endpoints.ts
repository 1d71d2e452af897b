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
  authOauthEndpoint: '/auth/oauth',
  authOauthCheckEndpoint: '/auth/oauth-user-check',
  authEmailCheckEndpoint: '/auth/email-check',
  authUsernameCheckEndpoint: '/auth/username-check',
  authCaptchaEndpoint: '/auth/capcha',
  authRefresh: '/auth/refresh',
  commonHello: '/common/hello',
  commentsEndpoint: '/score/comment',
  contentLikeEndpoint: '/content/like',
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
  hubListEndpoint: '/hub/list',
  hubInfoEndpoint: '/hub/info',
  hubScoresEndpoint: '/hub/scores',
  hubSubscribeEndpoint: '/subscription/hub',
  rateScoreEndpoint: '/rating/score',
  userFeedbackEndpoint: '/user/feedback',
  pushSubscriptionEndpoint: '/user/feed/mobpush/subscribe',
  pushTokenEndpoint: '/notification/push-token',
  quizEndpoint: '/quiz/quiz',
  quizAnswersEndpoint: '/quiz/question-answer',
  statisticEndpoint: '/statistic/statistic',
  experimentsEndpoint: '/ab/test',
  appsFlyerLinkEndpoint: '/app/link/appsflyer',
  analyticsEventEndpoint: '/analytics/event',
  analyticsSessionEndpoint: '/analytics/session',
  analyticsTrackerEndpoint: '/analytics/tracker',
  rtSendEventsEndpoint: '/analytics/rt',

  // Known, but nothing asks for them, and our service doesn't answer them.
  scoreDownloadEndpoint: '/score/download',
  contentReportEndpoint: '/content/report',
  hubScorePersonalEndpoint: '/score/personal',
  soundfont: '/score/soundfont',
} as const;

export const statusCodeOk = 200;
/** The service no longer speaks with an app this old. */
export const statusCodeNeedToUpdateClient = 426;
export const methods = { post: 'post', get: 'get' } as const;
/** In milliseconds, as all times here. */
export const defaultRequestTimeout = 15_000;
export const defaultRetryAmount = 2;
export const defaultRetryDelay = 2000;
