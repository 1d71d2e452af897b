import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { AppStore } from '@/store';
import { type ActivitySwitch, ActivityVerb, defaultActivitySettings, getActivitySettings } from './activity';
import { getScreenKeepAwakeStatus } from './settings';

/** Other kinds of activity have no switch on screen. */
const activityEvents: Partial<Record<ActivityVerb, string>> = {
  [ActivityVerb.NEW_FOLLOWER]: AnalyticsEvents.NOTIFICATIONS_SETTINGS_FOLLOWER_TURN,
  [ActivityVerb.SCORE_FAVORITED]: AnalyticsEvents.NOTIFICATIONS_SETTINGS_ADDED_TO_FAVORITED_TURN,
  [ActivityVerb.SCORE_COMMENTED]: AnalyticsEvents.NOTIFICATIONS_SETTINGS_SCORE_COMMENTED_TURN,
  [ActivityVerb.COMMENT_REPLIED]: AnalyticsEvents.NOTIFICATIONS_SETTINGS_REPLY_TO_COMMENT_TURN,
};

const reportSwitch = (title: string | undefined, isOn: boolean) => reportEvent(title, { value: isOn ? 'on' : 'off' });

/** The reset of a deleted account turns switches too, but that is nobody's choice. */
const getTurned = (old: ActivitySwitch[], settings: ActivitySwitch[]) =>
  settings === defaultActivitySettings ? [] : settings.filter(({ value }, index) => value !== old[index]?.value);

/** What follows when the user turns a switch that an older slice holds. */
export function followSwitches(store: AppStore) {
  let last = store.getState();
  return store.subscribe(() => {
    const [old, state] = [last, store.getState()];
    last = state;

    const isAwake = getScreenKeepAwakeStatus(state);
    if (isAwake !== getScreenKeepAwakeStatus(old)) reportSwitch(AnalyticsEvents.SETTINGS_STAY_AWAKE_CHANGE, isAwake);
    for (const { verb, value } of getTurned(getActivitySettings(old), getActivitySettings(state))) {
      reportSwitch(activityEvents[verb], value);
    }
  });
}
