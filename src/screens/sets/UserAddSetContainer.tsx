import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useReads, useSubmit } from '@/api';
import { getSetsFn } from '@/legacy/users';
import { translate } from '@/locale';
import { useAppRoute, useNavigation } from '@/modules/navigation/navigationHooks';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { type SetChanges, updateScoreInSets } from '@/modules/sets/setChanges';
import { fetchScoreSetIds } from '@/modules/sets/setServices';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useValues } from '@/store';
import {
  AppText,
  FormButton,
  NavigationIconButton,
  RecyclingList,
  ScreenLayoutWrapperElement,
  useAppSafeArea,
} from '@/ui';
import { CheckboxWithTitle } from './CheckboxWithTitle';
import { setsStyles } from './setsStyles';
import { showResult } from './showResult';
import { useMoreSets } from './useMoreSets';
import { UserSetsHeaderContainer } from './UserSetsHeaderContainer';

const rowHeight = 32;

const countChanges = ({ added, deleted }: SetChanges) => added.length + deleted.length;

function describeChanges(changes: SetChanges, scoreName = '') {
  const count = countChanges(changes);
  if (count > 1) return translate('sets.multiple_success_modified', { count: String(count) });
  return translate(changes.added.length ? 'sets.success_add_to_set' : 'sets.success_remove_from_set', { scoreName });
}

/** The ticks: at first those of the sets that hold the score, then the user's. */
function useTicks(scoreId?: number) {
  const [initialIds, setInitialIds] = useState<number[]>();
  const [selectedIds, setSelectedIds] = useState<number[]>([]);
  const reads = useReads();

  useEffect(() => {
    void reads.newest(async (isWanted) => {
      const ids = scoreId ? await fetchScoreSetIds(scoreId) : [];
      if (!isWanted()) return;
      setInitialIds(ids);
      setSelectedIds(ids);
    });
  }, [reads, scoreId]);

  return {
    isLoading: !initialIds,
    selectedIds,
    toggle: (id: number) =>
      setSelectedIds((ids) => (ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id])),
    changes: {
      deleted: initialIds?.filter((id) => !selectedIds.includes(id)) ?? [],
      added: selectedIds.filter((id) => !initialIds?.includes(id)),
    },
  };
}

/** Files a score into the user's sets, and takes it out of them. */
export function UserAddSetContainer() {
  const navigation = useNavigation();
  const { score, userId = 0 } = useAppRoute<{ score: ScoreRecord; userId: number }>();
  const [{ items: sets }] = useValues([getSetsFn(userId)], [userId]);
  const { isLoading, selectedIds, toggle, changes } = useTicks(score?.id);
  const loadMore = useMoreSets(userId, sets.length > 0);
  const { bottom } = useAppSafeArea({ bottom: 16 });

  useEffect(() => reportEvent(AnalyticsEvents.SET_SCORE_ADD_OPEN), []);

  const [save, isSaving] = useSubmit(async () => {
    if (!score) return;
    const taken = await updateScoreInSets(score, changes);
    if (!countChanges(taken)) return;
    const isDone = await showResult(describeChanges(taken, score.title));
    if (isDone && navigation.isFocused()) navigation.goBack();
  });
  const isBusy = isLoading || isSaving;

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
      <RecyclingList
        data={sets}
        extraData={[selectedIds, isBusy]}
        // All rows are drawn: they are few and light.
        drawDistance={sets.length * rowHeight}
        estimatedItemSize={rowHeight}
        recycleItems={false}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item: { id, title } }) => (
          <View style={setsStyles.column}>
            <CheckboxWithTitle
              title={title}
              selected={selectedIds.includes(id)}
              onToggle={() => isBusy || toggle(id)}
            />
          </View>
        )}
        ListHeaderComponent={
          <View style={[setsStyles.column, styles.intro]}>
            <AppText
              role="heading"
              rawText={`${translate('sets.adding')} "${score?.title ?? ''}"`}
              style={setsStyles.heading}
            />
            <AppText localized="sets.adding_description" style={setsStyles.text} />
          </View>
        }
        onEndReached={loadMore}
      />
      <View style={[setsStyles.column, styles.footer, { paddingBottom: bottom }]}>
        <FormButton
          label={translate('sets.add_to')}
          disabled={!countChanges(changes)}
          isLoading={isBusy}
          onPress={save}
        />
      </View>
    </ScreenLayoutWrapperElement>
  );
}

const styles = StyleSheet.create({
  intro: { gap: 8, paddingTop: 12, paddingBottom: 14 },
  footer: { paddingTop: 8 },
});
