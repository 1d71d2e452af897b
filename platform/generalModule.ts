import { recordedInterface } from './deviceHooks';
import { openFileManager } from './filePicker';
import { keepAwake } from './keepAwake';
import { showSettingsHint } from './settingsHint';
import { startParameters } from './startParameters';

/** The app's own native module. */
export const GeneralModule = {
  isiOSAppOnMac: startParameters.mac,
  openFileManager,
  ...recordedInterface('GeneralModule', {
    keepAwake,
    openPermisssionStorageSettings: () => showSettingsHint(),
  }),
};
