import { DocumentPicker } from '@platform';
import { device, directiryPaths, getFileExtension, openFileManager, platform } from '@/core';
import { changeStoragePermissionModalVisibility } from '@/legacy/modal';
import { legacyUtils } from '@/records/legacyUtils';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { store, type Thunk } from '@/store';
import { okay, presentAlert } from '@/ui';
import { openOfflineFile } from './saved/openOfflineFile';
import { scoreExtension } from './scoreFiles';

export const checkByOpenableExtension = (extension: string) => extension === scoreExtension;

const openPickedFile =
  (pickFile: () => Promise<string | null>): Thunk<Promise<void>> =>
  async (dispatch) => {
    reportEvent(AnalyticsEvents.FILE_MANAGER_SERVE);
    const path = await pickFile();
    if (!path) return;
    reportEvent(AnalyticsEvents.FILE_MANAGER_RESOLVE);
    const extension = getFileExtension(path);
    if (checkByOpenableExtension(extension)) await dispatch(openOfflineFile(path));
    else {
      const rawTitle = `The file extension should be named "${scoreExtension}". Instead - "${extension}"`;
      await presentAlert({ rawTitle, buttons: [okay] });
    }
  };

/** Lets the user pick a score file on the device, and opens it. */
export const serveFileManager = () => openPickedFile(() => openFileManager(directiryPaths.documentDirectory));
export const serveFileManagerIOS = () =>
  openPickedFile(async () => {
    const pickedFile = await DocumentPicker.pick();
    return pickedFile ? pickedFile.uri : null;
  });

/** First version of Android in which the app can read files without asking for permission. */
const firstVersionWithoutPermission = 10;

/** Lets the user pick and open a score file. On older versions of Android, asks for permission first. */
export function pickAndOpenScoreFile() {
  if (platform.isIos) {
    void store.dispatch(serveFileManagerIOS());
    return;
  }
  const openFilePicker = () => void store.dispatch(serveFileManager());
  if (parseInt(device.systemVersion, 10) >= firstVersionWithoutPermission) {
    openFilePicker();
    return;
  }
  void legacyUtils.onGrantStoragePermission(openFilePicker, () => {
    reportEvent(AnalyticsEvents.PERMISSION_STORAGE_REQUEST);
    store.dispatch(changeStoragePermissionModalVisibility(true));
  });
}
