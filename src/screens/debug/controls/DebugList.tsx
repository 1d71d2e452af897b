import type { ReactElement } from 'react';
import { globalStyles, RecyclingList } from '@/ui';

interface Props<Item> {
  items: readonly Item[];
  renderRow: (info: { item: Item; index: number }) => ReactElement;
}

/** Entries have no ids, and rows no state: a row goes by its place. */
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
