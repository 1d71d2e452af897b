import { getActivitySettings } from '@/legacy/activity';
import { getWeeklyHubUpdateReminderState } from '@/legacy/notifications';
import { getScreenKeepAwakeStatus } from '@/legacy/settings';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { getErrorIfNotStored, getStoreValue, type RootState, waitForState } from '@/store';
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
 * here, because it causes an alert when a write fails.
 */
export async function alertIfSettingsNotStored() {
  const storageError = getErrorIfNotStored('settings');
  if (!storageError) return;
  const initialSettings = getStoreValue(getSettings);
  await waitForState((state) => getSettings(state).some((value, index) => value !== initialSettings[index]));
  await alertOnceIfNotStored(storageError);
}
