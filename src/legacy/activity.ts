import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { createSelector, type RootState, type Thunk } from '@/store';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/** Kinds of activity, with their ids on the service. */
export const ActivityVerb = {
  NEW_FOLLOWER: 31,
  SCORE_FAVORITED: 22,
  SCORE_COMMENTED: 20,
  COMMENT_REPLIED: 21,
  FAVORITE_COMMENTED: 26,
  SCORE_ADDED: 30,
} as const;
export type ActivityVerb = (typeof ActivityVerb)[keyof typeof ActivityVerb];

/** An entry of the activity feed. Times are in seconds. */
export interface FeedEntry {
  verb: number;
  date: number;
  count: number;
  userId: number;
  targetUserId: number;
  firstUserId?: number;
  firstUserName: string;
  firstUserAvatarUrl?: string;
  firstBody: string;
  scoreTitle?: string;
  scoreAuthorId?: number;
  scoreAuthorName?: string;
  /** The comment, follower or score of the entry. Empty if the service sent none. */
  data: {
    id?: number;
    user?: { id?: number; name?: string; url?: string; avatarUrl?: string };
    score?: Partial<VLScore>;
    scoreId?: number;
    body?: string;
    dateCreatedAt?: number;
    likesCount?: number;
  };
}

/** Events for the switches of the activity settings. Kinds of activity without an event have no switch on screen. */
const switchEvents: Partial<Record<ActivityVerb, string>> = {
  [ActivityVerb.NEW_FOLLOWER]: AnalyticsEvents.NOTIFICATIONS_SETTINGS_FOLLOWER_TURN,
  [ActivityVerb.SCORE_FAVORITED]: AnalyticsEvents.NOTIFICATIONS_SETTINGS_ADDED_TO_FAVORITED_TURN,
  [ActivityVerb.SCORE_COMMENTED]: AnalyticsEvents.NOTIFICATIONS_SETTINGS_SCORE_COMMENTED_TURN,
  [ActivityVerb.COMMENT_REPLIED]: AnalyticsEvents.NOTIFICATIONS_SETTINGS_REPLY_TO_COMMENT_TURN,
};

interface ActivitySetting {
  verb: ActivityVerb;
  value: boolean;
}

/** Returns one setting for each kind of activity. Stored lists can lack new kinds or, after a sign-in, repeat some. */
const completeSettings = (stored: ActivitySetting[]): ActivitySetting[] =>
  Object.values(ActivityVerb).map((verb) => ({
    verb,
    value: stored.find((entry) => entry.verb === verb)?.value ?? true,
  }));

const initialState = {
  userActivity: null as FeedEntry[] | null,
  hasMorePages: false,
  /** Which kinds of activity the feed includes. */
  activitySettings: completeSettings([]),
  activityNotificationCount: 0,
  /** Time in seconds after which activity counts as unread. Usually the time of the last visit to the feed. */
  lastViewedAt: null as number | null,
  /** False while a page of the feed is loading. */
  hideLoader: true,
};

export const ActivityReducer = createLegacyReducer(
  'user',
  initialState,
  {
    CLEAR_ACTIVITY: () => ({ userActivity: null }),
    SAVE_ACTIVITY: (state, { userActivity }: { userActivity: FeedEntry[] }) => ({
      userActivity: [...(state.userActivity ?? []), ...userActivity],
    }),
    CHANGE_HAS_MORE_ACTIVITY_PAGES: ['hasMorePages'],
    CHANGE_ACTIVITY_SETTING: ({ activitySettings }, { verb }: { verb: ActivityVerb }) => ({
      activitySettings: completeSettings(activitySettings).map((entry) =>
        entry.verb === verb ? { verb, value: !entry.value } : entry,
      ),
    }),
    CHANGE_ACTIVITY_NOTIFICATION_COUNT: ['activityNotificationCount'],
    CHANGE_ACTIVITY_NOTIFICATION_VIEWED_TIME: ['lastViewedAt'],
    CHANGE_ACTIVITY_NOTIFICATION_HIDE_LOADER: ['hideLoader'],
  },
  { key: 'activity', fields: ['activitySettings', 'lastViewedAt'] },
);

export const clearActivity = () => ActivityReducer.action('CLEAR_ACTIVITY');
export const saveActivity = (userActivity: FeedEntry[]) => ActivityReducer.action('SAVE_ACTIVITY', { userActivity });
export const changeHasMoreActivityPages = ActivityReducer.createSetter('CHANGE_HAS_MORE_ACTIVITY_PAGES');
export const changeActivitySetting =
  (verb: ActivityVerb): Thunk =>
  (dispatch, getState) => {
    dispatch(ActivityReducer.action('CHANGE_ACTIVITY_SETTING', { verb }));
    const isOn = getActivitySettings(getState()).some((entry) => entry.verb === verb && entry.value);
    reportEvent(switchEvents[verb], { value: isOn ? 'on' : 'off' });
  };
export const changeActivityNotificationCount = ActivityReducer.createSetter('CHANGE_ACTIVITY_NOTIFICATION_COUNT');
export const changeActivityNotificationViewedTime = ActivityReducer.createSetter(
  'CHANGE_ACTIVITY_NOTIFICATION_VIEWED_TIME',
);
export const changeActivityNotificationHideLoader = ActivityReducer.createSetter(
  'CHANGE_ACTIVITY_NOTIFICATION_HIDE_LOADER',
);

const getSlice = createSliceSelector('activity', initialState);
export const getActivity = (state: RootState) => getSlice(state).userActivity;
export const getHasMoreActivityPages = (state: RootState) => getSlice(state).hasMorePages;
export const getActivitySettings = createSelector(
  [(state: RootState) => getSlice(state).activitySettings],
  completeSettings,
);
/** Returns the kinds of activity that the user hasn't turned off. */
export const getEnabledVerbs = (state: RootState) =>
  getActivitySettings(state).flatMap(({ verb, value }) => (value ? verb : []));
export const getActivityNotificationCount = (state: RootState) => getSlice(state).activityNotificationCount;
export const getActivityNotificationViewedTime = (state: RootState) => getSlice(state).lastViewedAt;
export const getActivityNotificationHideLoader = (state: RootState) => getSlice(state).hideLoader;
