import { Keyboard } from 'react-native';
import { useIdempotencyKey, useSubmit } from '@/api';
import { getSetWithScoresFn, type ScoreSet } from '@/legacy/users';
import { translate, type TranslationKey } from '@/locale';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { useNavigation } from '@/modules/navigation/navigationHooks';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { fetchSetWithScores } from '@/modules/sets/openSetThunks';
import {
  createNewSetAsync,
  deleteScoreInSet,
  deleteSetAsync,
  fetchLatestSet,
  updateSetAsync,
} from '@/modules/sets/setChanges';
import { fetchSets } from '@/modules/sets/setsThunks';
import { fetchCurrentUserInfo } from '@/modules/users/userThunks';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, useActions } from '@/store';
import { checkConnectionSafely } from '@/system';
import { presentBottomSheetAlert } from '@/ui';
import { showSetFailure, showSetSuccessSheet } from '../showResult';
import { getInitialSetForm, type SetForm } from './SetFields';

type Change = (myId: number) => Promise<void>;

async function confirm(title: TranslationKey, rawMessage: string, buttonText: TranslationKey) {
  const buttonId = await presentBottomSheetAlert({
    title,
    rawMessage,
    buttons: [{ id: 'delete', style: 'destructive', text: buttonText }],
    cancelable: true,
  });
  return buttonId === 'delete';
}

/** Returns the actions of the set editor. Only one runs at a time. If it fails, the editor stays open as it was. */
export function useSetEditorActions() {
  const navigation = useNavigation();
  const actions = useActions({ fetchSets, fetchSetWithScores, fetchCurrentUserInfo, ...navigationThunks });
  const [newSetKey, refreshKey] = useIdempotencyKey();
  const [submit, isChanging] = useSubmit(async (applyChange: Change) => {
    const myId = getStoreValue(getUserId);
    if (myId && (await checkConnectionSafely())) await applyChange(myId);
  });

  function runIfOnline(applyChange: Change) {
    Keyboard.dismiss();
    submit(applyChange);
  }

  /** Closes the editor, unless the user has already opened another screen. */
  function closeEditor(screenCount = 1) {
    if (navigation.isFocused()) NavigationService.pop(screenCount);
  }

  /** Reloads the set after a change, and hides its old scores at once. Does nothing if another set is open by now. */
  function reloadSet(id: number, myId: number) {
    if (getStoreValue(getSetWithScoresFn(myId)).set?.id === id) void actions.fetchSetWithScores(id, myId);
  }

  async function sendNewSet(myId: number, { title, description, isPrivate }: SetForm, score?: ScoreRecord) {
    const result = await createNewSetAsync(title, description, isPrivate, score, newSetKey);
    if (typeof result !== 'object') return showSetFailure(result);
    refreshKey();
    void actions.fetchSets(myId);
    void actions.fetchCurrentUserInfo();
    // The set was created, but without the score. The user can still add it on the previous screen.
    if (score && !result.isScoreAdded) showSetFailure(score.title);
    const message = result.isScoreAdded
      ? translate('sets.success_add_to_set', { scoreName: score?.title })
      : translate('sets.success_create', { setName: title });
    void showSetSuccessSheet(message).then(() => closeEditor(result.isScoreAdded ? 2 : 1));
  }
  /** Creates a set. Guests sign in first, since they can get here from another user's sets. */
  const createSet = (form: SetForm, score?: ScoreRecord) =>
    runWhenSignedIn(() => runIfOnline((myId) => sendNewSet(myId, form, score)));

  /** Saves the new order and the edited fields. The rest stays, even if another device has just changed it. */
  const saveSet = ({ id }: ScoreSet, edits: Partial<SetForm>, orderedIds: number[]) =>
    runIfOnline(async (myId) => {
      const latestSet = await fetchLatestSet(id, myId);
      if (!latestSet) return showSetFailure();
      const { title, description, isPrivate } = { ...getInitialSetForm(latestSet), ...edits };
      if (!(await updateSetAsync(id, title, description, isPrivate, orderedIds))) return showSetFailure();
      reloadSet(id, myId);
      void actions.fetchSets(myId);
      closeEditor();
    });

  async function removeScore({ id }: ScoreSet, score: VLScore) {
    reportEvent(AnalyticsEvents.SET_SCORE_DELETE_CLICK);
    if (!(await confirm('sets.be_careful', translate('sets.delete_warning'), 'sets.delete_button'))) return;
    runIfOnline(async (myId) => {
      if (!(await deleteScoreInSet(id, score.id))) return showSetFailure(score.title);
      reloadSet(id, myId);
      void showSetSuccessSheet(translate('sets.success_remove_from_set', { scoreName: score.title })).then(() =>
        closeEditor(),
      );
    });
  }

  async function deleteSet({ id, title }: ScoreSet) {
    reportEvent(AnalyticsEvents.SET_DELETE_CLICK, { item: 'set', item_id: id });
    const question = translate('sets.delete_set', { setName: title });
    if (!(await confirm('sets.be_careful_warning', question, 'sets.delete_set_button'))) return;
    runIfOnline(async (myId) => {
      if (!(await deleteSetAsync(id))) return showSetFailure(title);
      void actions.fetchSets(myId);
      if (!navigation.isFocused()) return;
      void actions.setScreen('MyProfileSet');
      // Close the screen of the deleted set, too.
      closeEditor(2);
      NavigationService.navigate(Screen.profileSet, { userId: myId, userName: translate('user.my') });
    });
  }

  return { isChanging, createSet, saveSet, removeScore, deleteSet };
}
