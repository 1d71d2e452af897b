import { Alert } from 'react-native';
import { translate } from '@/locale';
import { rzn } from '@/modules/score/rzn';
import { sendMessage } from '@/reporting';
import { permissions } from '@/system';
import { showAlertNotification } from '@/ui';

const { RECORD_AUDIO } = permissions;

const presentPermissionRequiredAlert = () =>
  Alert.alert(
    'Permissions Error',
    'Microphone access is required for Practice Mode. Please enable it in the device settings',
    [{ text: 'Open Settings', onPress: () => void permissions.openSettings() }],
  );

export const showMicrophoneFailure = () =>
  showAlertNotification({
    title: translate('practice.microphone_lost_title'),
    text: translate('practice.microphone_lost_message'),
  });

const checkMicrophonePermission = async () => (await permissions.check(RECORD_AUDIO)) === 'granted';

async function requestMicrophonePermission() {
  let status = await permissions.check(RECORD_AUDIO);
  // "denied" can still be asked for.
  if (status === 'denied') status = await permissions.request(RECORD_AUDIO);
  if (status === 'unavailable') showMicrophoneFailure();
  else if (status !== 'granted') presentPermissionRequiredAlert();
  return status === 'granted';
}

/** Answers whether it has begun; its end comes as an event of the engine's view. */
async function startCalibration() {
  if (!(await requestMicrophonePermission())) return false;
  try {
    await rzn.sdk.calibrateZeq();
    return true;
  } catch (error) {
    sendMessage('calibrateZeq', error);
    showMicrophoneFailure();
    return false;
  }
}

export const autogradeMicrophone = { checkMicrophonePermission, requestMicrophonePermission, startCalibration };
