import { DocumentPicker } from '@platform';
import { device, directiryPaths, getFileExtension, openFileManager, platform } from '@/core';
import { changeStoragePermissionModalVisibility } from '@/legacy/modal';
import { legacyUtils } from '@/records/legacyUtils';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { Thunk } from '@/store';
import { okay, presentAlert } from '@/ui';
import { openOfflineFile } from './openOfflineFile';
import { scoreExtension } from './scoreFiles';

export const checkByOpenableExtension = (extension: string) => extension === scoreExtension;

const openPicked =
  (pick: () => Promise<string | null>): Thunk<Promise<void>> =>
  async (dispatch) => {
    reportEvent(AnalyticsEvents.FILE_MANAGER_SERVE);
    const path = await pick();
    if (!path) return;
    reportEvent(AnalyticsEvents.FILE_MANAGER_RESOLVE);
    const extension = getFileExtension(path);
    if (checkByOpenableExtension(extension)) await dispatch(openOfflineFile(path));
    else {
      const rawTitle = `The file extension should be named "${scoreExtension}". Instead - "${extension}"`;
      await presentAlert({ rawTitle, buttons: [okay] });
    }
  };

/** Opens a score file of the device. */
export const serveFileManager = () => openPicked(() => openFileManager(directiryPaths.documentDirectory));
export const serveFileManagerIOS = () =>
  openPicked(async () => {
    const picked = await DocumentPicker.pick();
    return picked ? picked.uri : null;
  });

/** Before version 10 Android wants to be asked before an app reads files. */
const firstVersionWithoutQuestion = 10;

/** The same, with all that this device asks before. */
export const chooseScoreFile = (): Thunk => (dispatch) => {
  if (platform.isIos) {
    void dispatch(serveFileManagerIOS());
    return;
  }
  const open = () => void dispatch(serveFileManager());
  if (parseInt(device.systemVersion, 10) >= firstVersionWithoutQuestion) {
    open();
    return;
  }
  void legacyUtils.onGrantStoragePermission(open, () => {
    reportEvent(AnalyticsEvents.PERMISSION_STORAGE_REQUEST);
    dispatch(changeStoragePermissionModalVisibility(true));
  });
};
