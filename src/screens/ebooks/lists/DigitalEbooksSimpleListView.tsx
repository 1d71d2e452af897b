import { translate } from '@/locale';
import { EmptyList } from '@/ui';
import { DigitalEbooksCategoryListView, type EbookListProps } from './DigitalEbooksCategoryListView';

export function DigitalEbooksSimpleListView(list: EbookListProps) {
  if (list.ebooks.length) return <DigitalEbooksCategoryListView {...list} />;
  return (
    <EmptyList
      heading={translate('ebooks.favorites_empty_title')}
      subscription={translate('ebooks.favorites_empty_subtitle')}
    />
  );
}
