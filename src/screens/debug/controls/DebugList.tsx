import type { ReactElement } from 'react';
import { globalStyles, RecyclingList } from '@/ui';

interface Props<Item> {
  items: readonly Item[];
  renderRow: (info: { item: Item; index: number }) => ReactElement;
}

/** List for the debug screens. Uses the index as the key, because entries have no ids and rows have no state. */
export const DebugList = <Item,>({ items, renderRow }: Props<Item>) => (
  <RecyclingList
    data={items}
    keyExtractor={(_, index) => String(index)}
    renderItem={renderRow}
    estimatedItemSize={56}
    recycleItems
    style={globalStyles.flex1FullWidthWhite}
  />
);
