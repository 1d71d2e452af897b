/*
 * Lets the user tick the sets that should contain a score and saves the difference in one go. The
 * store supplies the sets, while useSelectedSets supplies the ticked ids and the pending changes.
 * Saving sends those changes, records the part that succeeded and then reports either the failed
 * sets or a success. Ticking alone sends nothing from here; the footer button starts the save.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSubmit } from '@/api';
import { getIsLoading, getSets } from '@/legacy/users';
import { translate } from '@/locale';
import { useAppRoute, useNavigation } from '@/modules/navigation/navigationHooks';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { reloadOpenSetIfChanged } from '@/modules/sets/openSetThunks';
import { type SetChanges, updateScoreInSets } from '@/modules/sets/setChanges';
import { fetchSets, loadMoreSets } from '@/modules/sets/setsThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { checkConnectionSafely } from '@/system';
import { FormButton, LoadingError, NavigationIconButton, ScreenLayoutWrapperElement, useAppSafeArea } from '@/ui';
import { scoreSetStyles } from './scoreSetStyles';
import { showSetFailure, showSetSuccessSheet } from './showResult';
import { UserSetsHeaderContainer } from './UserSetsHeaderContainer';
import { UserSetsListWithCheckbox } from './UserSetsListWithCheckbox';
import { useSelectedSets } from './useSelectedSets';

/**
 * Additions come first, then removals. An empty result means that nothing is pending, which also
 * disables the save button.
 */
const getIds = ({ added, deleted }: SetChanges) => [...added, ...deleted];

/**
 * Words the success message. With added [3] and deleted [5, 8] the count is 3, so the general
 * message is used. With a single change, the message depends on whether that set is in the added
 * or the deleted list.
 */
function describeChanges(changes: SetChanges, scoreName = '') {
  const count = getIds(changes).length;
  if (count > 1) return translate('sets.multiple_success_modified', { count: String(count) });
  return translate(changes.added.length ? 'sets.success_add_to_set' : 'sets.success_remove_from_set', { scoreName });
}

/** Screen that adds a score to the user's sets, or removes it from them. */
export default function UserAddSetContainer() {
  const navigation = useNavigation();
  const { score, userId = 0 } = useAppRoute<{ score: ScoreRecord; userId: number }>();
  // The first selector reads userId from its closure, so userId is listed as a dependency.
  const [sets, isLoadingSets] = useValues([(state) => getSets(state, userId), getIsLoading], [userId]);
  const { loadSets, loadMore } = useActions({ loadSets: fetchSets, loadMore: loadMoreSets });
  const { load, isLoading, hasFailed, selectedIds, toggle, changes, markAsSaved } = useSelectedSets(score?.id);
  const { bottom } = useAppSafeArea({ bottom: 16 });

  // The empty dependency list ties the event to mounting, so ticking boxes or loading more sets
  // doesn't report it again.
  useEffect(() => reportEvent(AnalyticsEvents.SET_SCORE_ADD_OPEN), []);

  const [save, isSaving] = useSubmit(async () => {
    // Without a score or a connection it stops before anything is sent or marked, so the pending
    // changes stay and the user can press the button again.
    if (!score || !(await checkConnectionSafely())) return;
    const savedChanges = await updateScoreInSets(score, changes);
    // Runs before the check for failures, so that a partly successful save is recorded, too.
    markAsSaved(savedChanges);
    reloadOpenSetIfChanged(getIds(savedChanges), userId);
    // What was requested but not saved has failed. With changes added [3, 7] and deleted [5], and
    // saved changes added [3] and deleted [5], the result is [7].
    const failedIds = getIds(changes).filter((id) => !getIds(savedChanges).includes(id));
    const failedTitles = sets?.items.filter(({ id }) => failedIds.includes(id)).map(({ title }) => title);
    if (failedIds.length) return showSetFailure(failedTitles?.join(', '));
    const hasPressedDone = await showSetSuccessSheet(describeChanges(savedChanges, score.title));
    // The user may have moved to another screen while the sheet was awaited. Without the focus
    // check, goBack could then leave the wrong screen.
    if (hasPressedDone && navigation.isFocused()) navigation.goBack();
  });
  const isBusy = isLoading || isSaving;

  // The error view covers two separate loads: that of the selection and that of the sets. The
  // selection is loaded again in any case, the sets only if the store has none.
  function retry() {
    load();
    if (!sets) void loadSets(userId);
  }

  // Missing sets count as a failure only when nothing is loading; before that, the list gets
  // undefined and shows its loader. Loading more is skipped for an empty list, because there is no
  // first page to continue from.
  return (
    <ScreenLayoutWrapperElement>
      <UserSetsHeaderContainer
        headerTitle={translate('sets.adding_to_set')}
        rightComponent={
          <NavigationIconButton
            source="plusAdd"
            accessibilityLabel={translate('sets.creating_new_set')}
            onPress={() => NavigationService.navigate(Screen.createEditSet, { userId, score, edit: false })}
          />
        }
      />
      {hasFailed || (!sets && !isLoadingSets) ? (
        <LoadingError onRetry={retry} />
      ) : (
        <>
          <UserSetsListWithCheckbox
            sets={sets?.items}
            scoreTitle={score?.title ?? ''}
            selectedIds={selectedIds}
            isBusy={isBusy}
            onToggle={toggle}
            onLoadMore={() => !!sets?.items.length && void loadMore(userId)}
          />
          <View style={[scoreSetStyles.column, styles.footer, { paddingBottom: bottom }]}>
            <FormButton
              label={translate('sets.add_to')}
              disabled={!getIds(changes).length}
              isLoading={isBusy}
              onPress={save}
            />
          </View>
        </>
      )}
    </ScreenLayoutWrapperElement>
  );
}

const styles = StyleSheet.create({
  footer: { paddingTop: 8 },
});
