/*
 * Lets the user download the high-quality sound, cancel a running download or delete the sound.
 * The download flag, the byte counts and the sound's id come from the store, and thunks do the
 * work, so this component keeps no state of its own. A check runs on mount, and its result decides
 * through the id whether the download button is enabled.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import {
  changeSoundfontToastVisibilityStatus,
  getSoundfontDownloadProgress,
  getSoundfontDownloadProgressStatus,
  getSoundfontId,
} from '@/legacy/HQSoundFont';
import { translate } from '@/locale';
import {
  cancelDownloadingSoundfontThunk,
  checkSFThunk,
  downloadSoundfontThunk,
  removeSoundfontThunk,
} from '@/modules/score/soundfontThunks';
import { reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { askToConfirm, colors, CommonTouchable, FormButton } from '@/ui';

/**
 * The download step, for example, is reported as "ScreenSettingsMixerId: HQ-sound download click".
 */
const reportStep = (step: string) => reportEvent(`ScreenSettingsMixerId: HQ-sound ${step}`);

/** Buttons to download the high-quality sound, and to delete it from the device. */
export function HQSettingsElement() {
  // Either byte count can be missing from the progress object, and the zeros then keep the
  // percentage at 0 instead of NaN.
  const [isDownloading, { bytesWritten = 0, contentLength = 0 }, soundfontId] = useValues([
    getSoundfontDownloadProgressStatus,
    getSoundfontDownloadProgress,
    getSoundfontId,
  ]);
  const actions = useActions({
    checkSoundfont: checkSFThunk,
    download: downloadSoundfontThunk,
    cancel: cancelDownloadingSoundfontThunk,
    remove: removeSoundfontThunk,
    showToast: changeSoundfontToastVisibilityStatus,
  });
  // `void` makes the effect return undefined, because React would take a returned value for a
  // cleanup function.
  useEffect(() => void actions.checkSoundfont(), [actions]);

  function download() {
    reportStep('download click');
    void actions.download();
  }

  // Hides the toast at once, without waiting for the cancellation to finish.
  function cancel() {
    reportStep('download cancel');
    void actions.cancel();
    actions.showToast(false);
  }

  // Reports the tap before asking and the confirmation after it, so a declined dialog leaves just
  // the first event.
  async function remove() {
    reportStep('remove click');
    const isConfirmed = await askToConfirm({
      title: 'hqSound.popup_title',
      button: { id: 'delete', style: 'destructive', text: 'hqSound.popup_button' },
    });
    if (!isConfirmed) return;
    reportStep('remove confirm');
    await actions.remove();
  }

  // A length of 0 or -1 gives 0%. Rounding down keeps 100% for a complete file: 50,000,000 of
  // 167,062,818 bytes is 29.9%, shown as 29%.
  const percent = contentLength > 0 ? Math.floor((bytesWritten * 100) / contentLength) : 0;
  return (
    <View style={styles.block}>
      {isDownloading ? (
        <FormButton label={`${translate('hqSound.button_cancel')} - ${percent}%`} onPress={cancel} />
      ) : (
        <FormButton label={translate('hqSound.button_download')} disabled={soundfontId > 1} onPress={download} />
      )}
      <CommonTouchable onPress={() => void remove()} style={styles.clear}>
        <Text style={[styles.clearText, soundfontId < 1 && styles.idle]}>{translate('hqSound.button_clear')}</Text>
      </CommonTouchable>
    </View>
  );
}

/**
 * The automatic top margin takes up the free height of the settings page, whose column grows to
 * fill the screen, and so pushes the buttons to the bottom.
 */
const styles = StyleSheet.create({
  block: { marginTop: 'auto', paddingTop: 48, paddingBottom: 56, paddingHorizontal: 16 },
  clear: { alignSelf: 'center', marginTop: 24, marginBottom: 4 },
  clearText: { color: colors.blue600, fontSize: 16, fontWeight: '500', lineHeight: 24, textAlign: 'center' },
  idle: { color: colors.gray500 },
});
