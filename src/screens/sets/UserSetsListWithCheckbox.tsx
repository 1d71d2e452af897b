/*
 * Lists the user's sets as checkboxes under an intro that names the score. Ticks come from
 * selectedIds and taps go back through onToggle, so the parent owns the selection and this list
 * only displays it.
 */
import { StyleSheet, View } from 'react-native';
import type { ScoreSet } from '@/legacy/users';
import { translate } from '@/locale';
import { AppText, ListLoaderComponent, RecyclingList } from '@/ui';
import { CheckboxWithTitle } from './CheckboxWithTitle';
import { scoreSetStyles } from './scoreSetStyles';

interface Props {
  /** Undefined until the sets have loaded. */
  sets?: ScoreSet[];
  /**
   * Put in quotation marks in the heading. The parent passes an empty string if there is no score.
   */
  scoreTitle: string;
  selectedIds: number[];
  /** Whether taps on the checkboxes are ignored. */
  isBusy: boolean;
  onToggle: (setId: number) => void;
  /**
   * Called whenever the end is reached, even for an empty list, so the parent has to check whether
   * there is anything to continue.
   */
  onLoadMore: () => void;
}

/**
 * Follows from CheckboxWithTitle: a line height of 20 plus a vertical padding of 6 on both sides
 * gives 32. Change them together. With 10 sets, the draw distance is 320.
 */
const rowHeight = 32;

/**
 * The rows depend on selectedIds and isBusy, which aren't part of data. Without extraData, the
 * list could keep showing old ticks. While busy, a tap is dropped but the row keeps its look, as
 * isLoading isn't passed on. Undefined sets show the loader, and an empty array shows the message
 * that there are none.
 */
export const UserSetsListWithCheckbox = ({ sets, scoreTitle, selectedIds, isBusy, onToggle, onLoadMore }: Props) => (
  <RecyclingList
    data={sets ?? []}
    extraData={[selectedIds, isBusy]}
    // Render all rows at once, because they are few and simple.
    drawDistance={(sets?.length ?? 0) * rowHeight}
    estimatedItemSize={rowHeight}
    recycleItems={false}
    keyExtractor={({ id }) => String(id)}
    renderItem={({ item: { id, title } }) => (
      <View style={scoreSetStyles.column}>
        <CheckboxWithTitle title={title} selected={selectedIds.includes(id)} onToggle={() => isBusy || onToggle(id)} />
      </View>
    )}
    ListHeaderComponent={
      <View style={[scoreSetStyles.column, styles.intro]}>
        <AppText
          role="heading"
          rawText={`${translate('sets.adding')} "${scoreTitle}"`}
          style={scoreSetStyles.heading}
        />
        <AppText localized="sets.adding_description" style={scoreSetStyles.text} />
      </View>
    }
    ListEmptyComponent={
      sets ? (
        <View style={scoreSetStyles.column}>
          <AppText localized="sets.empty_my" style={scoreSetStyles.text} />
        </View>
      ) : (
        <ListLoaderComponent />
      )
    }
    onEndReached={onLoadMore}
  />
);

const styles = StyleSheet.create({ intro: { gap: 8, paddingTop: 12, paddingBottom: 14 } });
