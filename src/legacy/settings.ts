import type { ImageSourcePropType } from 'react-native';
import type { CourseMaterial } from '@/records/courseRecords';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { type Action, getOwnersByKey, getStoreValue, type RootState, store, type Thunk } from '@/store';
import { ActionTypes } from './actionTypes';
import type { CatalogueInfo } from './commonScores';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/** Kinds of content of the app-wide action sheet. */
export const ActionSheetTypes = {
  ITEMS: 'items',
  SCORE: 'score',
  RATE: 'rate',
  FILTERS: 'filters',
  ARTIST: 'artist',
  COMPOSITION: 'composition',
  COURSES: 'courses',
  COURSES_FEEDBACK: 'courses feedback',
  MATERIALS: 'materials',
  EBOOKS: 'ebooks',
} as const;
export type ActionSheetType = (typeof ActionSheetTypes)[keyof typeof ActionSheetTypes];

/** Reasons for opening the rating sheet, such as the export of a score. */
export const ActionSheetContexts = {
  EXPORT: 'export',
  SHARE: 'share',
  LIBRARY: 'library',
  FAVORITE: 'favorite',
  PLAYBACK: 'playback',
  SCORE_DETAILS: 'score_details',
  ADD_TO_SONGBOOK: 'songbook',
} as const;
export type ActionSheetContext = (typeof ActionSheetContexts)[keyof typeof ActionSheetContexts];

/** Row or button in an action sheet of the type "items". */
export interface ActionSheetChoice {
  text: string;
  onPress?: () => void;
  icon?: ImageSourcePropType;
  selected?: boolean;
  /** Whether to show a check box instead of a radio button. */
  box?: boolean;
  /** Whether to show a filled button instead of a row. */
  button?: boolean;
  input?: false;
  testID?: string;
}
/** Text field with a button that passes the typed text to `onPress`. */
export interface ActionSheetField {
  text: string;
  onPress: (typedText: string) => void;
  input: true;
  button?: false;
}
/** A string is the sheet's title if it comes first, and its description if it comes second. */
export type ActionSheetItem = string | ActionSheetChoice | ActionSheetField | null | undefined;

const user = { screenShouldBeAwake: true };

const device = { orientation: null as string | null, currentLocale: 'en', layout: {} };

const screen = {
  isShownActionSheetModal: false,
  actionSheetType: ActionSheetTypes.ITEMS as ActionSheetType,
  actionSheetItems: null as ActionSheetItem[] | null,
  actionSheetScore: null as VLScore | null,
  actionSheetContext: null as ActionSheetContext | null,
  actionSheetCourseFromSections: false,
  actionSheetCourseFilterFavorites: false,
  artistInfo: undefined as CatalogueInfo | undefined,
  compositionInfo: undefined as CatalogueInfo | undefined,
  actionSheetLessonName: undefined as string | undefined,
  actionSheetMaterials: undefined as CourseMaterial[] | undefined,
  isScoreScreen: false,
  isConfirmModalVisible: false,
};

const initialState = { ...user, ...device, ...screen };
export type SettingsState = typeof initialState;

export const SettingsReducer = createLegacyReducer(
  getOwnersByKey({ user, device, screen }),
  initialState,
  {
    [ActionTypes.CHANGE_AWAKE_STATUS]: ({ screenShouldBeAwake }) => ({ screenShouldBeAwake: !screenShouldBeAwake }),
    CHANGE_ORIENTATION: ['orientation'],
    [ActionTypes.CHANGE_ACTION_SHEET_MODAL_STATUS]: ['isShownActionSheetModal'],
    // Doesn't clear the content of earlier sheets. Only `actionSheetType` decides which content is rendered.
    [ActionTypes.CHANGE_ACTION_SHEET_MODAL]: (
      _,
      { type: _type, ...content }: { type: string } & Partial<SettingsState>,
    ) => content,
    [ActionTypes.CHANGE_LOCALE]: ['currentLocale'],
    CHANGE_SCORE_SCREEN_STATUS: ['isScoreScreen'],
    [ActionTypes.CHANGE_CONFIRM_MODAL_STATUS]: ['isConfirmModalVisible'],
  },
  { key: 'settings', fields: ['screenShouldBeAwake'] },
);

export const changeScreenKeepAwakeStatus = (): Thunk => (dispatch, getState) => {
  dispatch(SettingsReducer.action(ActionTypes.CHANGE_AWAKE_STATUS));
  const value = getScreenKeepAwakeStatus(getState()) ? 'on' : 'off';
  reportEvent(AnalyticsEvents.SETTINGS_STAY_AWAKE_CHANGE, { value });
};
export const changeOrientation = SettingsReducer.createSetter('CHANGE_ORIENTATION');

/** Shows or hides the action sheet. To open it with new content, use `openActionSheet`. */
export const changeActionSheetModalStatus = SettingsReducer.createSetter(ActionTypes.CHANGE_ACTION_SHEET_MODAL_STATUS);

const changeContent = (content: Partial<SettingsState>) =>
  SettingsReducer.action(ActionTypes.CHANGE_ACTION_SHEET_MODAL, content);

export const changeActionSheetModalItems = (actionSheetItems: ActionSheetItem[]) =>
  changeContent({ actionSheetType: ActionSheetTypes.ITEMS, actionSheetItems, actionSheetContext: null });
export const changeActionSheetModalScore = (actionSheetScore: VLScore) =>
  changeContent({ actionSheetType: ActionSheetTypes.SCORE, actionSheetScore, actionSheetContext: null });
export const changeActionSheetModalRate = (actionSheetScore: VLScore, actionSheetContext: ActionSheetContext) =>
  changeContent({ actionSheetType: ActionSheetTypes.RATE, actionSheetScore, actionSheetContext });
export const updateActionSheetModalScore = (actionSheetScore: VLScore) => changeContent({ actionSheetScore });
export const changeActionSheetFilters = () => changeContent({ actionSheetType: ActionSheetTypes.FILTERS });
export const changeActionSheetFiltersEbooks = () => changeContent({ actionSheetType: ActionSheetTypes.EBOOKS });
export const changeActionSheetModalArtist = (artistInfo: CatalogueInfo) =>
  changeContent({ actionSheetType: ActionSheetTypes.ARTIST, artistInfo });
export const changeActionSheetModalComposition = (compositionInfo: CatalogueInfo) =>
  changeContent({ actionSheetType: ActionSheetTypes.COMPOSITION, compositionInfo });
export const changeActionSheetModalCourses = (isFromSections = false, isFavorites = false) =>
  changeContent({
    actionSheetType: ActionSheetTypes.COURSES,
    actionSheetCourseFromSections: isFromSections,
    actionSheetCourseFilterFavorites: isFavorites,
  });
export const changeActionSheetModalCoursesFeedback = () =>
  changeContent({ actionSheetType: ActionSheetTypes.COURSES_FEEDBACK });
export const changeActionSheetModalMaterials = (
  actionSheetLessonName: string,
  actionSheetMaterials: CourseMaterial[],
) => changeContent({ actionSheetType: ActionSheetTypes.MATERIALS, actionSheetLessonName, actionSheetMaterials });

export const getSettingsState = createSliceSelector('settings', initialState);
export const getScreenKeepAwakeStatus = (state: RootState) => getSettingsState(state).screenShouldBeAwake;
export const getOrientation = (state: RootState) => getSettingsState(state).orientation;
export const getActionSheetModalStatus = (state: RootState) => getSettingsState(state).isShownActionSheetModal;
export const getActionSheetModalType = (state: RootState) => getSettingsState(state).actionSheetType;
export const getActionSheetModalItems = (state: RootState) => getSettingsState(state).actionSheetItems;
export const getActionSheetModalScore = (state: RootState) => getSettingsState(state).actionSheetScore;
export const getActionSheetModalContext = (state: RootState) => getSettingsState(state).actionSheetContext;

/** Opens the action sheet with the content that `contentAction` sets, such as `changeActionSheetFilters()`. */
export function openActionSheet(contentAction: Action) {
  store.dispatch(contentAction);
  store.dispatch(changeActionSheetModalStatus(true));
}

/** Closes the action sheet if it still shows a score. After a request, the user may have opened another sheet. */
export function closeScoreSheet() {
  if (getStoreValue(getActionSheetModalType) === ActionSheetTypes.SCORE)
    store.dispatch(changeActionSheetModalStatus(false));
}
