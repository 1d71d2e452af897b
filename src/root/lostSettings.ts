import { getWeeklyHubUpdateReminderState } from '@/legacy/notifications';
import { getScreenKeepAwakeStatus } from '@/legacy/settings';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { getLoss, type RootState, store } from '@/store';
import { tellOnceIfNotKept } from '@/system';

/** What somebody sets for all times to come. */
const getSettings = (state: RootState) => [
  getScreenKeepAwakeStatus(state),
  !!getWeeklyHubUpdateReminderState(state),
  !!profileStoreChunk.props.getDailyReminderTime(state),
  scoreStoreChunk.props.getPedalSettings(state),
];

/**
 * In a browser that keeps nothing the user hears so with the first setting that they change; a full one tells by itself.
 * Gives back what ends it.
 */
export function tellOfLostSettings() {
  const loss = getLoss('settings');
  if (!loss) return () => {};
  const first = getSettings(store.getState());
  const stop = store.subscribe(() => {
    if (getSettings(store.getState()).every((value, index) => value === first[index])) return;
    stop();
    void tellOnceIfNotKept(loss);
  });
  return stop;
}
