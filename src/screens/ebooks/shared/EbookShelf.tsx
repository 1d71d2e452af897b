import type { ReactElement } from 'react';
import type { Ebook } from '@/modules/ebooks/ebookRecord';
import { layout, RecyclingList } from '@/ui';

interface Props {
  ebooks: Ebook[];
  /** Of one item. */
  size: { width: number; height: number };
  gap: number;
  renderEbook: (ebook: Ebook) => ReactElement;
}

/** Songbooks side by side, to be scrolled sideways. */
export const EbookShelf = ({ ebooks, size, gap, renderEbook }: Props) => (
  <RecyclingList
    horizontal
    data={ebooks}
    keyExtractor={({ id }) => String(id)}
    renderItem={({ item }) => renderEbook(item)}
    getFixedItemSize={() => size.width}
    recycleItems={false}
    showsHorizontalScrollIndicator={false}
    style={{ height: size.height }}
    contentContainerStyle={{ gap, paddingHorizontal: layout.baseMarginFromEdges }}
  />
);
