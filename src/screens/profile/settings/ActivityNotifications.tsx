import { ActivityVerb, changeActivitySetting, getActivitySettings } from '@/legacy/activity';
import { translate, type TranslationKey } from '@/locale';
import { useActions, useValues } from '@/store';
import { SwitchRow } from './SwitchRow';

/** Labels of the kinds of activity that can be turned off. The others are always in the feed. */
const labelKeyByVerb: Partial<Record<ActivityVerb, TranslationKey>> = {
  [ActivityVerb.NEW_FOLLOWER]: 'activity.notifications.new_follower',
  [ActivityVerb.SCORE_FAVORITED]: 'activity.notifications.your_score_favorited',
  [ActivityVerb.SCORE_COMMENTED]: 'activity.notifications.your_score_commented',
  [ActivityVerb.COMMENT_REPLIED]: 'activity.notifications.your_comment_replied',
};

/** Switches that choose which kinds of activity the feed shows. */
export function ActivityNotifications() {
  const [settings] = useValues([getActivitySettings]);
  const { toggleSetting } = useActions({ toggleSetting: changeActivitySetting });
  return settings.map(({ verb, value }) => {
    const label = labelKeyByVerb[verb];
    return (
      label && <SwitchRow key={verb} text={translate(label)} value={value} onValueChange={() => toggleSetting(verb)} />
    );
  });
}
