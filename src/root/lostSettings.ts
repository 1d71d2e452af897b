import { getActivitySettings } from '@/legacy/activity';
import { getWeeklyHubUpdateReminderState } from '@/legacy/notifications';
import { getScreenKeepAwakeStatus } from '@/legacy/settings';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { getErrorIfNotStored, type RootState, store } from '@/store';
import { alertOnceIfNotStored } from '@/system';

/** Returns the settings that the user expects to be stored. */
const getSettings = (state: RootState) => [
  getScreenKeepAwakeStatus(state),
  !!getWeeklyHubUpdateReminderState(state),
  !!profileStoreChunk.props.getDailyReminderTime(state),
  scoreStoreChunk.props.getPedalSettings(state),
  getActivitySettings(state),
];

/**
 * If the browser stores nothing, shows an alert when the user first changes a setting. A full storage isn't handled
 * here, because it causes an alert when a write fails. Returns a cleanup function.
 */
export function alertIfSettingsNotStored() {
  const storageError = getErrorIfNotStored('settings');
  if (!storageError) return () => {};
  const initialSettings = getSettings(store.getState());
  const unsubscribe = store.subscribe(() => {
    if (getSettings(store.getState()).every((value, index) => value === initialSettings[index])) return;
    unsubscribe();
    void alertOnceIfNotStored(storageError);
  });
  return unsubscribe;
}
