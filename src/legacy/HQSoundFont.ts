/*
 * Keeps the state of a downloadable soundfont: its id, its download, its sizes and the related
 * hints. The action creators describe a change, the reducer turns it into new field values, and
 * the selectors read them through `getSlice`. The fields are mostly independent, so code that
 * starts or ends a download has to update each one it affects.
 */
import type { RootState } from '@/store';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/**
 * All fields are optional because the state starts with an empty object, so readers must handle
 * missing numbers.
 */
export interface SoundfontDownloadProgress {
  jobId?: number;
  contentLength?: number;
  bytesWritten?: number;
}

/** State of the hint that a better sound can be downloaded. No component shows it, and nothing sets "never". */
export type SoundfontPopoverStatus = 'none' | 'visible' | 'never';

/**
 * The sound is enabled by default although the id is 0, so check both before relying on the
 * soundfont. The casts widen the types: without them, the popover status would be a plain string
 * and the progress an object without known fields.
 */
const initialState = {
  /** Id of the high-quality soundfont, or 0 if it isn't installed or is outdated. */
  soundfontId: 0,
  soundfontDownloadProgress: {} as SoundfontDownloadProgress,
  soundfontDownloadProgressStatus: false,
  soundfontEnabledStatus: true,
  soundfontDownloadPopoverVisibilityStatus: 'none' as SoundfontPopoverStatus,
  soundfontSize: 0,
  soundfontServerData: { id: 0, size: 0 },
  soundfontDownloadToastVisibilityStatus: false,
  hasUsedHQSound: false,
};
type State = typeof initialState;

export const HQSoundFontReducer = createLegacyReducer('device', initialState, {
  CHANGE_SOUNDFONT_ID: ['soundfontId'],
  CHANGE_SOUNDFONT_DOWNLOAD_PROGRESS: ['soundfontDownloadProgress'],
  CHANGE_SOUNDFONT_DOWNLOAD_PROGRESS_STATUS: ['soundfontDownloadProgressStatus'],
  // `hasUsedHQSound` stays true once the sound has been switched on. From the initial state,
  // dispatching true and then false leaves the sound disabled, but the flag true. The default of
  // true doesn't count as use, because only this action sets the flag.
  CHANGE_SOUNDFONT_ENABLED_STATUS: (
    { hasUsedHQSound },
    { soundfontEnabledStatus }: Pick<State, 'soundfontEnabledStatus'>,
  ) => ({ soundfontEnabledStatus, hasUsedHQSound: hasUsedHQSound || soundfontEnabledStatus }),
  CHANGE_SOUNDFONT_POPOVER_VISIBILITY_STATUS: ['soundfontDownloadPopoverVisibilityStatus'],
  CHANGE_SOUNDFONT_SIZE: ['soundfontSize'],
  CHANGE_SOUNDFONT_SERVER_DATA: ['soundfontServerData'],
  CHANGE_SOUNDFONT_TOAST_VISIBILITY_STATUS: ['soundfontDownloadToastVisibilityStatus'],
});

export const changeSoundfontId = HQSoundFontReducer.createSetter('CHANGE_SOUNDFONT_ID');
export const changeSoundfontDownloadProgress = HQSoundFontReducer.createSetter('CHANGE_SOUNDFONT_DOWNLOAD_PROGRESS');
export const changeSoundfontDownloadProgressStatus = HQSoundFontReducer.createSetter(
  'CHANGE_SOUNDFONT_DOWNLOAD_PROGRESS_STATUS',
);
/**
 * The action has a handler function instead of a field list, so the payload is built here. Its key
 * must match the one that the handler destructures.
 */
export const changeSoundfontEnabledStatus = (soundfontEnabledStatus: boolean) =>
  HQSoundFontReducer.action('CHANGE_SOUNDFONT_ENABLED_STATUS', { soundfontEnabledStatus });
export const changeSoundfontPopoverVisibilityStatus = HQSoundFontReducer.createSetter(
  'CHANGE_SOUNDFONT_POPOVER_VISIBILITY_STATUS',
);
export const changeSoundfontSize = HQSoundFontReducer.createSetter('CHANGE_SOUNDFONT_SIZE');
export const changeSoundfontServerData = HQSoundFontReducer.createSetter('CHANGE_SOUNDFONT_SERVER_DATA');
export const changeSoundfontToastVisibilityStatus = HQSoundFontReducer.createSetter(
  'CHANGE_SOUNDFONT_TOAST_VISIBILITY_STATUS',
);

const getSlice = createSliceSelector('HQSoundFont', initialState);
export const getSoundfontId = (state: RootState) => getSlice(state).soundfontId;
export const getSoundfontDownloadProgress = (state: RootState) => getSlice(state).soundfontDownloadProgress;
/**
 * A separate flag from the progress numbers: changing one leaves the other as it is.
 */
export const getSoundfontDownloadProgressStatus = (state: RootState) => getSlice(state).soundfontDownloadProgressStatus;
export const getSoundfontEnabledStatus = (state: RootState) => getSlice(state).soundfontEnabledStatus;
export const getSoundfontPopoverVisibilityStatus = (state: RootState) =>
  getSlice(state).soundfontDownloadPopoverVisibilityStatus;
/**
 * Doesn't follow the `size` inside `soundfontServerData`, which has its own action.
 */
export const getSoundfontSize = (state: RootState) => getSlice(state).soundfontSize;
export const getSoundfontServerData = (state: RootState) => getSlice(state).soundfontServerData;
export const getSoundfontToastVisibilityStatus = (state: RootState) =>
  getSlice(state).soundfontDownloadToastVisibilityStatus;
/**
 * Has no setter of its own; it changes through `changeSoundfontEnabledStatus`.
 */
export const getHasUsedHQSoundStatus = (state: RootState) => getSlice(state).hasUsedHQSound;
