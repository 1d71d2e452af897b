/*
 * Fills the shared action sheet with the steps of contacting support and with the messages about a
 * withdrawn score. Each popup is a thunk that replaces the sheet's items, and the handlers of one
 * popup can dispatch the next. The path leads from the blocked score to the support menu, and from
 * there to the help center or the email form.
 */
import { changeProfileEmailAction } from '@/legacy/profile';
import {
  type ActionSheetItem,
  changeActionSheetModalItems,
  changeActionSheetModalStatus,
  openActionSheet,
} from '@/legacy/settings';
import { translate } from '@/locale';
import { resetIdentity, showConversations, showHelpCenter } from '@/modules/auth/supportIdentity';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import { removeFromFavorites } from '@/modules/score/favoriteActions';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import type { Thunk } from '@/store';
import { icons } from '@/ui';

/**
 * The callers here pass the title and the description as plain strings first, followed by objects
 * for the buttons or the input.
 */
const showItems = (items: ActionSheetItem[]) => openActionSheet(changeActionSheetModalItems(items));
const closeSheetAction = changeActionSheetModalStatus(false);

/** Asks for the user's email address, and then opens the conversations with support. */
export const showSupportEmailPopup = (): Thunk => (dispatch) =>
  showItems([
    translate('help_center.step_second.title'),
    translate('help_center.step_second.description'),
    {
      input: true,
      text: translate('help_center.step_second.submit_button'),
      onPress(email) {
        dispatch(closeSheetAction);
        dispatch(changeProfileEmailAction(email));
        // The conversations open only after the identity has been reset, and the new email address
        // is dispatched before that starts.
        void resetIdentity().then(showConversations);
      },
    },
  ]);

export const showSupportPopup = (): Thunk => (dispatch) => {
  // Closes the sheet before running the action. The other way round, the "ask" button would open
  // the email form and then close it again.
  const createPressHandler = (action: () => unknown) => () => {
    dispatch(closeSheetAction);
    void action();
  };
  showItems([
    translate('help_center.step_first.title'),
    translate('help_center.step_first.description'),
    {
      text: translate('help_center.step_first.find'),
      icon: icons().findAnswer,
      onPress: createPressHandler(showHelpCenter),
    },
    {
      text: translate('help_center.step_first.ask'),
      icon: icons().contactSupport,
      onPress: createPressHandler(() => dispatch(showSupportEmailPopup())),
    },
  ]);
};

/**
 * Confirms the removal of a withdrawn score from the favorites. Its only button closes the sheet.
 */
export const showDonePopup = (): Thunk => (dispatch) =>
  showItems([
    translate('sets.done'),
    translate('score_action_sheet.score_unavailable_remove_desc'),
    { button: true, text: translate('score_action_sheet.thank_you'), onPress: () => void dispatch(closeSheetAction) },
  ]);

/** Explains that a score was withdrawn by its owner. Not used yet. */
export const showBlockedPopup = (score: ScoreRecord): Thunk => {
  // Evaluated when the thunk is created and not when it is dispatched, so create it right before
  // use.
  const isFavorite = favoritesThunks.isInFavorites(score);
  return (dispatch) => {
    // Doesn't close the sheet, because the confirmation takes the place of the current items. The
    // removal isn't awaited, so the confirmation shows at once.
    function removeFavorite() {
      void dispatch(removeFromFavorites(score));
      dispatch(showDonePopup());
    }
    function contactSupport() {
      dispatch(closeSheetAction);
      dispatch(showSupportPopup());
    }
    showItems([
      translate('score_action_sheet.score_unavailable_title'),
      translate('score_action_sheet.score_unavailable_desc'),
      ...(isFavorite
        ? [
            {
              text: translate('score_action_sheet.score_unavailable_remove'),
              icon: icons().removeFavourite,
              onPress: removeFavorite,
            },
          ]
        : []),
      {
        text: translate('score_action_sheet.score_unavailable_contact'),
        icon: icons().contactSupport,
        onPress: contactSupport,
      },
    ]);
  };
};
