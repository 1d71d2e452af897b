/*
 * Passes its props on to the list view if there is at least one songbook, and otherwise shows a
 * translated message in its place.
 */
import { translate } from '@/locale';
import { EmptyList } from '@/ui';
import { DigitalEbooksCategoryListView, type EbookListProps } from './DigitalEbooksCategoryListView';

export function DigitalEbooksSimpleListView(props: EbookListProps) {
  if (props.ebooks.length) return <DigitalEbooksCategoryListView {...props} />;
  return (
    <EmptyList
      heading={translate('ebooks.favorites_empty_title')}
      subscription={translate('ebooks.favorites_empty_subtitle')}
    />
  );
}
