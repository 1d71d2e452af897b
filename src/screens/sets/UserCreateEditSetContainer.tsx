/*
 * Shows one editor for both creating and editing a set. Three sources meet here: the stored set,
 * the fields the user has changed, and the order of the scores. The changed fields are laid over
 * the stored ones for display, and field edits and order are handed over for saving when the
 * button is pressed. Removing a score or deleting the set has its own action and doesn't wait for
 * that button.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getSetWithScoresFn } from '@/legacy/users';
import { translate } from '@/locale';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue } from '@/store';
import {
  FormButton,
  ListLoaderComponent,
  LoadingError,
  NavigationIconButton,
  ScreenLayoutWrapperElement,
  useAppSafeArea,
} from '@/ui';
import { getInitialSetForm, SetFields, type SetForm } from './editor/SetFields';
import { UserDnD } from './editor/UserDnD';
import { useScoreOrder } from './editor/useScoreOrder';
import { useSetEditorActions } from './editor/useSetEditorActions';
import { scoreSetStyles } from './scoreSetStyles';
import { useOpenSet } from './useOpenSet';
import { UserSetsHeaderContainer } from './UserSetsHeaderContainer';

interface Params {
  /** Owner of the set to edit. The store has one open set per user. */
  userId: number;
  /**
   * Decides whether the button calls saveSet or createSet, and also picks the titles and the
   * analytics event.
   */
  edit: boolean;
  /** Score that is added to the new set. */
  score: ScoreRecord;
}

/** Creates a set, or edits the open one. */
export default function UserCreateEditSetContainer() {
  // The defaults apply when the route lacks a parameter, so a route without edit opens the editor
  // for a new set.
  const { userId = 0, edit = false, score } = useAppRoute<Params>();
  // Remember which set it is, because the store has another one if a link opens it on top of the editor.
  const [setId] = useState(() => (edit ? getStoreValue(getSetWithScoresFn(userId)).set?.id : undefined));
  const { set, items, isLoading, hasFailed, load, missingScoresView } = useOpenSet(userId, setId, true);
  // Dragging passes the new order to setScores. The resulting orderedIds go to saveSet only when
  // the button is pressed.
  const { scores, setScores, orderedIds } = useScoreOrder(items);
  // Holds only the fields that the user has touched. A set that loads or changes later can
  // therefore still fill the other fields, and saveSet gets the touched fields instead of the
  // whole form.
  const [edits, setEdits] = useState<Partial<SetForm>>({});
  // Later spreads win. With a stored title "Jazz" and edits { description: "Slow" }, the form
  // shows "Jazz" and "Slow". An edit to an empty string also wins, so a field can be cleared.
  const form = { ...getInitialSetForm(set), ...edits };
  const { isChanging, createSet, saveSet, removeScore, deleteSet } = useSetEditorActions();
  const { bottom } = useAppSafeArea({ bottom: 8 });

  // setId is fixed at the first render, so the event isn't repeated when the store's open set
  // changes.
  useEffect(() => {
    if (edit) reportEvent(AnalyticsEvents.SET_EDIT_OPEN, { item: 'set', item_id: setId });
    else reportEvent(AnalyticsEvents.SET_NEW_CREATE_OPEN);
  }, [edit, setId]);

  // Everything that needs a loaded set checks for it: the delete button is absent, and removing a
  // score or saving an edit does nothing until set exists. A new set needs a title before the
  // button is enabled. The list footer shows one state at a time: a failure comes before loading,
  // and loading before missingScoresView.
  return (
    <ScreenLayoutWrapperElement>
      <UserSetsHeaderContainer
        headerTitle={translate(edit ? 'sets.editing_set' : 'sets.creating_new_set')}
        rightComponent={
          set && (
            <NavigationIconButton
              source="iconTrashSecond"
              accessibilityLabel={translate('sets.delete_set_button')}
              onPress={() => void deleteSet(set)}
            />
          )
        }
      />
      <UserDnD
        scores={scores}
        setScores={setScores}
        openRemoveModal={(removedScore) => set && void removeScore(set, removedScore)}
        ListHeaderComponent={
          <SetFields edit={edit} form={form} onChange={(change) => setEdits({ ...edits, ...change })} />
        }
        ListFooterComponent={
          hasFailed ? <LoadingError onRetry={load} /> : isLoading ? <ListLoaderComponent /> : missingScoresView
        }
      />
      <View style={[scoreSetStyles.column, styles.footer, { paddingBottom: bottom }]}>
        <FormButton
          label={translate(edit ? 'sets.save_changes' : 'sets.creating_new_set')}
          isLoading={isChanging}
          disabled={isChanging || !(edit || form.title)}
          onPress={() => (edit ? set && saveSet(set, edits, orderedIds) : createSet(form, score))}
        />
      </View>
    </ScreenLayoutWrapperElement>
  );
}

const styles = StyleSheet.create({ footer: { paddingTop: 8 } });
