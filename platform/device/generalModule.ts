import { createRecordedInterface } from '../deviceHooks';
import { showSettingsHint } from '../dialogs/settingsHint';
import { startParameters } from '../startParameters';
import { openFileManager } from '../storage/filePicker';
import { keepAwake } from './keepAwake';

/** The app's own native module. */
export const GeneralModule = {
  isiOSAppOnMac: startParameters.mac,
  openFileManager,
  ...createRecordedInterface('GeneralModule', {
    keepAwake,
    openPermisssionStorageSettings: () => showSettingsHint(),
  }),
};
