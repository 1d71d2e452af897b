/*
 * Opens the menus for sorting score lists, removing a comment, unfollowing a user, signing out and
 * deleting an account. The sort menu consists of rows that carry their own action. The other menus
 * wait for the id of the chosen button or for a confirmation, and act only on the matching answer,
 * so any other result changes nothing.
 */
import { getFavoriteScoresSorting } from '@/legacy/favoriteScores';
import { changeActionSheetModalItems, changeActionSheetModalStatus, openActionSheet } from '@/legacy/settings';
import { getSongBookScoresState } from '@/legacy/songBookScores';
import { getCurrentUserProfileInfo } from '@/legacy/users';
import { getMyScoresSorting } from '@/legacy/userScores';
import { translate } from '@/locale';
import { authThunks } from '@/modules/auth/authThunks';
import { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, type RootState, type Thunk } from '@/store';
import { systemThunks } from '@/system';
import { askToConfirm, images, presentBottomSheetAlert } from '@/ui';

type OnSelect = (kind: TSortKindEnum, order: TSortOrderEnum) => void;

/**
 * Renames the song book's fields to `kind` and `order`, which the rows are compared with.
 */
function getSongBookSorting(state: RootState) {
  const { sortKind, sortType } = getSongBookScoresState(state);
  return { kind: sortKind, order: sortType };
}

/** Selectors for the current sort order of each list. */
const sortingSelectors = {
  favorites: getFavoriteScoresSorting,
  my: (state: RootState) => getMyScoresSorting(state, true),
  songBook: getSongBookSorting,
};

const { TITLE, DATE_ADDED, DATE_UPDATED, DATE_CREATED } = TSortKindEnum;

/**
 * `listType` only decides which row is marked as selected. Applying the choice is up to
 * `onSelect`.
 */
const showScoreSortPopup =
  (
    onSelect: OnSelect,
    listType: keyof typeof sortingSelectors = 'favorites',
    kinds: TSortKindEnum[] = [TITLE, DATE_ADDED, DATE_UPDATED, DATE_CREATED],
  ): Thunk =>
  (dispatch, getState) => {
    const currentSorting = sortingSelectors[listType](getState());
    // Without a current sorting, `selected` is false rather than undefined, so the rows still show
    // empty radio buttons.
    const getRow = (kind: TSortKindEnum, order: TSortOrderEnum) => ({
      text: translate(`sorting.${kind}_${order}`),
      selected: kind === currentSorting?.kind && order === currentSorting.order,
      onPress() {
        onSelect(kind, order);
        dispatch(changeActionSheetModalStatus(false));
      },
    });
    // Each kind gives an ascending and then a descending row, so the four default kinds make eight
    // rows.
    const rows = kinds.flatMap((kind) => [getRow(kind, TSortOrderEnum.ASC), getRow(kind, TSortOrderEnum.DESC)]);
    openActionSheet(changeActionSheetModalItems(rows));
  };

/** Offers to delete the user's own comment on a course. */
const showCourseCommentActionPopup =
  (deleteComment: () => void): Thunk<Promise<void>> =>
  async () => {
    const buttonId = await presentBottomSheetAlert({
      cancelable: true,
      buttons: [{ id: 'remove', style: 'destructive', text: 'screen_comments.remove', icon: images.iconDelete.uri }],
    });
    if (buttonId === 'remove') deleteComment();
  };

/** Asks whether to unfollow a user. The title defaults to the name of the profile on screen. */
const showUserProfileActionSheet =
  (unfollow: () => void, userName?: string | null): Thunk<Promise<void>> =>
  async () => {
    // With `??`, only null or undefined falls back to the profile's name. An empty `userName`
    // skips the profile and, because of `||`, gives the fixed question.
    const isConfirmed = await askToConfirm({
      rawTitle: (userName ?? getStoreValue(getCurrentUserProfileInfo)?.userName) || 'Unfollow from user?',
      button: { id: 'delete', style: 'destructive', text: 'user.unfollow' },
    });
    if (isConfirmed) unfollow();
  };

/**
 * The second step of the profile menu, behind its "more" button. Choosing to delete doesn't call
 * `deleteAccount` here, but hands it to a further confirmation.
 */
async function showProfileMoreSettingsActionSheet(deleteAccount: () => void) {
  const buttonId = await presentBottomSheetAlert({
    cancelable: true,
    buttons: [
      { id: 'delete', style: 'destructive', text: 'screen_profile.delete_account', icon: images.iconDelete.uri },
    ],
  });
  if (buttonId !== 'delete') return;
  reportEvent(AnalyticsEvents.PROFILE_DELETE_ACCOUNT_CLICK);
  await systemThunks.showConfirmDeleteAccount(deleteAccount);
}

const showProfileSettingsActionSheet =
  (deleteAccount: () => void): Thunk<Promise<void>> =>
  async (dispatch) => {
    reportEvent(AnalyticsEvents.PROFILE_MORE_OPEN);
    const buttonId = await presentBottomSheetAlert({
      cancelable: true,
      buttons: [
        { id: 'logout', text: 'settings_screen.logout_button', icon: images.logout.uri },
        { id: 'more', text: 'score_action_sheet.more', icon: images.moreHorizontal.uri },
      ],
    });
    // Not awaited, so this thunk finishes while the second menu may still be open. The next line
    // then returns, because the id isn't "logout".
    if (buttonId === 'more') void showProfileMoreSettingsActionSheet(deleteAccount);
    if (buttonId !== 'logout') return;
    reportEvent(AnalyticsEvents.LOGOUT);
    await dispatch(authThunks.logout());
  };

/** Menus for lists, comments and profiles. The caller passes the feature's own actions, such as deleting a comment. */
export const actionSheetThunks = {
  showScoreSortPopup,
  showCourseCommentActionPopup,
  showUserProfileActionSheet,
  showProfileSettingsActionSheet,
};
