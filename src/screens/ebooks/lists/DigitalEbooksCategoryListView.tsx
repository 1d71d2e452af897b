import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { Ebook } from '@/modules/ebooks/ebookRecord';
import type { ScreenName } from '@/modules/navigation/screenNames';
import { brandColors, ebooksLayout, layout, RecyclingList, useAppSafeArea, useHasColumns } from '@/ui';
import { DigitalEbooksCategoryListItem } from './DigitalEbooksCategoryListItem';

export interface EbookListProps {
  ebooks: Ebook[];
  /** The screen that contains the list. It's reported when a songbook is opened. */
  originScreen: ScreenName;
  /** Whether all rows show a heart. */
  isFavorite?: boolean;
  onEndReached?: () => void;
  isFetchingMore?: boolean;
}

const rowGap = 16;
/** Padding on each side of a cell in px. The gap between two columns is twice as wide. */
const cellInset = 20;
const sideInset = layout.baseMarginFromEdges - cellInset;

const ListFooterLoadingMore = () => <ActivityIndicator color={brandColors.contentSecondary} style={styles.footer} />;

/** Vertical list of songbooks, with two columns unless the window is narrow. */
export function DigitalEbooksCategoryListView({
  ebooks,
  originScreen,
  isFavorite,
  onEndReached,
  isFetchingMore,
}: EbookListProps) {
  const { bottom } = useAppSafeArea();
  const hasColumns = useHasColumns();
  return (
    <RecyclingList
      data={ebooks}
      // The same book can be in the list twice, if the order has changed between two pages.
      keyExtractor={({ id }, index) => `${index} ${id}`}
      renderItem={({ item }) => (
        <View style={styles.cell}>
          <DigitalEbooksCategoryListItem item={item} originScreen={originScreen} isInFavorites={isFavorite} />
        </View>
      )}
      getFixedItemSize={() => ebooksLayout.categoryItemHeight + rowGap}
      numColumns={hasColumns ? 2 : 1}
      recycleItems={false}
      onEndReached={() => onEndReached?.()}
      ListFooterComponent={isFetchingMore ? ListFooterLoadingMore : null}
      keyboardDismissMode="on-drag"
      contentContainerStyle={{ paddingHorizontal: hasColumns ? sideInset : 0, paddingBottom: bottom }}
    />
  );
}

const styles = StyleSheet.create({
  cell: { paddingHorizontal: cellInset, paddingVertical: rowGap / 2 },
  footer: { height: 56 },
});
