/*
 * Holds the visibility of two modals and of a general dialog, together with the dialog's content
 * and the time when a notification dialog was last shown. Action creators bound to the reducer
 * change these fields, and the selectors at the end read them through one shared slice selector.
 * The dialog's content and its visibility are separate fields with separate actions, so showing a
 * dialog with new content takes both `changeDialogData` and `changeDialogStatus`.
 */
import type { RootState } from '@/store';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

export interface DialogButton {
  title: string;
  function: () => void;
}

/**
 * The buttons carry callbacks, so this object would lose them if it were turned into JSON.
 */
export interface DialogData {
  title: string | null;
  message: string | null;
  icon: string | null;
  buttons: DialogButton[];
}

const initialState = {
  isVisibleStoragePermissionModal: false,
  isVisibleHowToSubscribeModal: false,
  isVisibleDialog: false,
  dialogData: { title: null, message: null, icon: null, buttons: [] } as DialogData,
  lastTimeNotificationDialogShown: 0,
};
const getSlice = createSliceSelector('modal', initialState);

export const ModalReducer = createLegacyReducer('screen', initialState, {
  CHANGE_STORAGE_PERMISSION_MODAL_STATUS: ['isVisibleStoragePermissionModal'],
  CHANGE_HOW_TO_SUBCRIBE_MODAL_STATUS: ['isVisibleHowToSubscribeModal'],
  CHANGE_DIALOG_STATUS: ['isVisibleDialog'],
  CHANGE_DIALOG_DATA: ['dialogData'],
  // A function rather than a list of fields, because the payload's `lastTime` differs in name from
  // the state field it fills.
  CHANGE_LAST_TIME_SHOWN: (_, { lastTime }: { lastTime: number }) => ({ lastTimeNotificationDialogShown: lastTime }),
});

export const changeStoragePermissionModalVisibility = ModalReducer.createSetter(
  'CHANGE_STORAGE_PERMISSION_MODAL_STATUS',
);
export const changeHowToSubscribeModalVisibility = ModalReducer.createSetter('CHANGE_HOW_TO_SUBCRIBE_MODAL_STATUS');
export const changeDialogStatus = ModalReducer.createSetter('CHANGE_DIALOG_STATUS');
export const changeDialogData = ModalReducer.createSetter('CHANGE_DIALOG_DATA');
/**
 * Reads the clock while the action is created, in ms, so the reducer itself depends on nothing but
 * its input.
 */
export const updateLastTimeNotificationDialogShown = () =>
  ModalReducer.action('CHANGE_LAST_TIME_SHOWN', { lastTime: Date.now() });

export const getStoragePermissionModalVisibility = (state: RootState) =>
  getSlice(state).isVisibleStoragePermissionModal;
export const getHowToSubscribeModalVisibility = (state: RootState) => getSlice(state).isVisibleHowToSubscribeModal;
export const getDialogStatus = (state: RootState) => getSlice(state).isVisibleDialog;
export const getDialogTitle = (state: RootState) => getSlice(state).dialogData.title;
export const getDialogMessage = (state: RootState) => getSlice(state).dialogData.message;
export const getDialogIcon = (state: RootState) => getSlice(state).dialogData.icon;
export const getDialogButtons = (state: RootState) => getSlice(state).dialogData.buttons;
export const getLastTimeNotificationDialogShown = (state: RootState) => getSlice(state).lastTimeNotificationDialogShown;
