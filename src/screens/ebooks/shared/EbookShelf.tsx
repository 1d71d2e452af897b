/*
 * Lays songbooks out in a scrolling row, while the caller decides how each one is drawn.
 */
import type { ReactElement } from 'react';
import type { Ebook } from '@/modules/ebooks/ebookRecord';
import { layout, RecyclingList } from '@/ui';

interface Props {
  ebooks: Ebook[];
  /**
   * Must match what `renderEbook` draws: the width tells the list how much room an item takes, and
   * the height becomes that of the whole list.
   */
  itemSize: { width: number; height: number };
  gap: number;
  renderEbook: (ebook: Ebook) => ReactElement;
}

/** Horizontal list of songbooks. */
export const EbookShelf = ({ ebooks, itemSize, gap, renderEbook }: Props) => (
  <RecyclingList
    horizontal
    data={ebooks}
    keyExtractor={({ id }) => String(id)}
    renderItem={({ item }) => renderEbook(item)}
    getFixedItemSize={() => itemSize.width}
    recycleItems={false}
    showsHorizontalScrollIndicator={false}
    style={{ height: itemSize.height }}
    contentContainerStyle={{ gap, paddingHorizontal: layout.baseMarginFromEdges }}
  />
);
