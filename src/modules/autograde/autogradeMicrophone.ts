import { NoSoundError } from '@platform';
import { translate } from '@/locale';
import { showMissingSoundAlert } from '@/modules/score/missingSoundAlert';
import { rzn } from '@/modules/score/rzn';
import { sendMessage } from '@/reporting';
import { permissions } from '@/system';
import { presentAlert, showAlertNotification } from '@/ui';

const { RECORD_AUDIO } = permissions;

async function presentPermissionRequiredAlert() {
  await presentAlert({
    rawTitle: 'Permissions Error',
    rawMessage: 'Microphone access is required for Practice Mode. Please enable it in the device settings',
    buttons: [{ id: 'settings', rawText: 'Open Settings' }],
  });
  await permissions.openSettings();
}

export const showMicrophoneFailure = () =>
  showAlertNotification({
    title: translate('practice.microphone_lost_title'),
    text: translate('practice.microphone_lost_message'),
  });

/** Shows why a take or the soundcheck can't start. */
export const showRecordingFailure = (error: unknown) =>
  error instanceof NoSoundError ? showMissingSoundAlert(error) : showMicrophoneFailure();

const checkMicrophonePermission = async () => (await permissions.check(RECORD_AUDIO)) === 'granted';

async function requestMicrophonePermission() {
  let status = await permissions.check(RECORD_AUDIO);
  // "denied" means that the user hasn't decided yet. After a real refusal, the status is "blocked".
  if (status === 'denied') status = await permissions.request(RECORD_AUDIO);
  if (status === 'unavailable') showMicrophoneFailure();
  else if (status !== 'granted') void presentPermissionRequiredAlert();
  return status === 'granted';
}

/** Starts the soundcheck, and resolves to whether that worked. The engine's view reports the end of the soundcheck. */
async function startCalibration(isCurrent: () => boolean) {
  if (!(await requestMicrophonePermission())) return false;
  try {
    await rzn.sdk.calibrateZeq();
    return true;
  } catch (error) {
    sendMessage('calibrateZeq', error);
    if (isCurrent()) showRecordingFailure(error);
    return false;
  }
}

export const autogradeMicrophone = { checkMicrophonePermission, requestMicrophonePermission, startCalibration };
