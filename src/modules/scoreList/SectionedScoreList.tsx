/*
 * Shows sections, compositions or scores in one recycling list. The chosen input is flattened into
 * a single array of entries, and `renderEntry` tells from the shape of an entry which row to draw.
 * The list reports when it glides, and that state disables the score rows. Whatever `renderEntry`
 * reads besides its entry must also be in `extraData`, or visible rows can keep old values.
 */
import { memo, type ReactElement, type ReactNode, type Ref, useMemo, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { platform } from '@/core';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { ListFooter, ListLoaderComponent, RecyclingList, type RecyclingListHandle, useHasColumns } from '@/ui';
import {
  COMPOSITION_ROW_HEIGHT,
  CompositionRow,
  EmptySearchFilterElement,
  ScoresListHeaderDefaultElement,
  SectionHeader,
} from './listElements';
import { ScoreListItem } from './ScoreListItem';

/**
 * `renderEntry` recognizes a composition by its `name`, so a score record must not have a property
 * of that name.
 */
export interface Composition {
  id: number;
  name: string;
}

interface Props<Score> {
  scores?: readonly Score[];
  /** Shown instead of `scores` and `compositions`, even if it's empty. */
  sections?: { title: string; data: Score[] }[];
  /**
   * Shown instead of `scores`, even if it's empty.
   */
  compositions?: Composition[];
  /** Memoize this callback. Otherwise, all rows rerender. */
  onItemPress?: (score: Score, context: string | null) => void;
  onCompositionPress?: (composition: Composition) => void;
  /** Called whenever the user is near the end. The parent must prevent duplicate requests. */
  loadMore?: () => void;
  onRefresh?: () => void;
  /**
   * If left out, the list counts as refreshing while `scores` are loading, unless there is a
   * search filter.
   */
  refreshing?: boolean;
  isLoading?: boolean;
  hasSearchFilter?: boolean;
  /**
   * Pass null for no header. Only undefined gives the default one.
   */
  listHeaderComponent?: ReactElement | null;
  /**
   * While `isLoading` is set, a loader takes its place.
   */
  ListEmptyComponent?: ReactElement | null;
  ListFooterComponent?: ReactElement | null;
  /**
   * Replaces the default top padding instead of adding to it.
   */
  containerStyle?: StyleProp<ViewStyle>;
  scrollDisabled?: boolean;
  testID?: string;
  ref?: Ref<RecyclingListHandle>;
}

/** A string is a section header. */
type Entry = string | ScoreRecord | Composition;

/**
 * The preview's default size plus 12 of space below it, so 144.
 */
const ROW_HEIGHT = 132 + 12;

/**
 * The index keeps keys unique if a score occurs in two sections: score 7 at index 3 becomes "7_3".
 */
const getKey = (entry: Entry, index: number) => `${typeof entry === 'string' ? entry : entry.id}_${index}`;
/**
 * Keeps the list from recycling a header as a row, or the reverse.
 */
const getType = (entry: Entry) => (typeof entry === 'string' ? 'sectionHeader' : 'row');

/** List of scores, with or without sections, or of compositions. Loads no data and reports no events. */
export const SectionedScoreList = memo(function SectionedScoreList({
  scores,
  sections,
  compositions,
  onItemPress,
  onCompositionPress,
  loadMore,
  onRefresh,
  refreshing,
  isLoading = false,
  hasSearchFilter,
  listHeaderComponent = <ScoresListHeaderDefaultElement />,
  ListEmptyComponent = <EmptySearchFilterElement />,
  ListFooterComponent,
  containerStyle = styles.content,
  scrollDisabled,
  ...listProps
}: Props<ScoreRecord>) {
  // `??` lets an empty array win over the next input. A section without data still adds its
  // header, such as "Sets 0".
  const entries = useMemo<readonly Entry[]>(
    () => sections?.flatMap(({ title, data }) => [`${title} ${data.length}`, ...data]) ?? compositions ?? scores ?? [],
    [sections, compositions, scores],
  );
  // While the list is still scrolling after a swipe, a tap only stops it and must not open a score.
  const [isGliding, setIsGliding] = useState(false);
  // Phones have one column, even in landscape.
  const columnCount = useHasColumns() && platform.isTablet ? 2 : 1;
  const rowHeight = compositions ? COMPOSITION_ROW_HEIGHT : ROW_HEIGHT;
  // False without `scores`, so a list of sections or compositions alone shows no loading footer.
  const isLoadingScores = !!scores && isLoading;
  const extraData = useMemo(
    () => [isGliding, columnCount, onItemPress, onCompositionPress],
    [isGliding, columnCount, onItemPress, onCompositionPress],
  );

  function renderEntry({ item, index }: { item: Entry; index: number }) {
    if (typeof item === 'string') return <SectionHeader title={item} />;
    if ('name' in item) return <CompositionRow name={item.name} onPress={() => onCompositionPress?.(item)} />;
    // With two columns, even indexes are on the left. Undefined makes the row use the full width.
    const isLeftCell = columnCount === 2 ? index % 2 === 0 : undefined;
    return (
      <View style={styles.row}>
        <ScoreListItem score={item} isOdd={isLeftCell} openScoreAction={onItemPress} disabled={isGliding} />
      </View>
    );
  }

  // The first load shows its loader in place of the empty text, and later loads show theirs in the
  // footer. The wrapper around `loadMore` keeps the list's own arguments from reaching it. Headers
  // have no fixed size, because their height depends on the text.
  return (
    <RecyclingList
      {...listProps}
      data={entries}
      extraData={extraData}
      renderItem={renderEntry}
      keyExtractor={getKey}
      getItemType={getType}
      getFixedItemSize={(entry) => (typeof entry === 'string' ? undefined : rowHeight)}
      estimatedItemSize={rowHeight}
      recycleItems
      numColumns={columnCount}
      onEndReached={loadMore && (() => loadMore())}
      onEndReachedThreshold={0.5}
      onRefresh={onRefresh}
      refreshing={refreshing ?? (isLoadingScores && !hasSearchFilter)}
      onGlideChange={setIsGliding}
      ListHeaderComponent={listHeaderComponent}
      ListEmptyComponent={isLoading ? <ListLoaderComponent /> : ListEmptyComponent}
      ListFooterComponent={ListFooterComponent ?? <ListFooter isLoading={isLoadingScores && entries.length > 0} />}
      contentContainerStyle={containerStyle}
      scrollEnabled={!scrollDisabled}
      keyboardDismissMode="on-drag"
      keyboardShouldPersistTaps="handled"
    />
  );
}) as <Score extends ScoreRecord>(props: Props<Score>) => ReactNode;

/**
 * The fixed height must match the one that `getFixedItemSize` reports for scores.
 */
const styles = StyleSheet.create({ content: { paddingTop: 12 }, row: { height: ROW_HEIGHT } });
