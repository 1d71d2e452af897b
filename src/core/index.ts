export { AppsFlyer, asyncStorage, Clipboard, createStorage, fcm, Share } from '@platform';
export { appVersionText } from './appVersionText';
export { decodeJWS } from './decodeJWS';
export { device, getCountry, getCountryCode } from './device';
export { deviceConstants } from './deviceConstants';
export type { Experiment, ExperimentsReply } from './convertABData';
export {
  abStorage,
  abStoreChunk,
  generateVariations,
  getExperimentsIds,
  getUnifiedId,
  designExperimentId,
  useCheckingExperiment,
} from './experiments';
export {
  copyFile,
  downloadFile,
  downloadFile2,
  exists,
  getFileExtension,
  mkdir,
  moveFile,
  readDir,
  unlink,
  unzipArchive,
} from './fileHelpers';
export { openFileManager } from './fileManager';
export { directiryPaths, fileSystem } from './fileSystem';
export { formatSecondsAsMinutesAndSeconds, formatTimeOfDay } from './formatTime';
export { openLink } from './openLink';
export { PerformanceTracerHelper } from './performanceTracer';
export { platform } from './platform';
export { buildTimeConfig } from './settings';
export { getIsOffline, OrientationType, systemStoreChunk } from './systemStoreChunk';
export { succeeds } from './succeeds';
export { useAppState } from './useAppState';
export { typingDelays, useDebouncedCallback } from './useDebouncedCallback';
export { useDidUpdate } from './useDidUpdate';
export { useOnReconnect } from './useOnReconnect';
export { useDimensions } from './useDimensions';
export { useKeyboardListener } from './useKeyboardListener';
export { useTimeout } from './useTimeout';
export { useIsLandscape, useWindowDimensions } from './useWindowDimensions';
export { wait } from './wait';
