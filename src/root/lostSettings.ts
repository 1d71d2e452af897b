import { getActivitySettings } from '@/legacy/activity';
import { getWeeklyHubUpdateReminderState } from '@/legacy/notifications';
import { getScreenKeepAwakeStatus } from '@/legacy/settings';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { getStorageError, type RootState, store } from '@/store';
import { alertOnceIfNotStored } from '@/system';

/** What somebody sets for all times to come. */
const getSettings = (state: RootState) => [
  getScreenKeepAwakeStatus(state),
  !!getWeeklyHubUpdateReminderState(state),
  !!profileStoreChunk.props.getDailyReminderTime(state),
  scoreStoreChunk.props.getPedalSettings(state),
  getActivitySettings(state),
];

/**
 * In a browser that keeps nothing the user hears so with the first setting that they change; a full one tells by itself.
 * Gives back what ends it.
 */
export function alertOnLostSettings() {
  const loss = getStorageError('settings');
  if (!loss) return () => {};
  const first = getSettings(store.getState());
  const stop = store.subscribe(() => {
    if (getSettings(store.getState()).every((value, index) => value === first[index])) return;
    stop();
    void alertOnceIfNotStored(loss);
  });
  return stop;
}
