import { translate } from '@/locale';
import type { ScreenName } from '@/modules/navigation/screenNames';
import { EmptyList } from '@/ui';
import { useOpenEbook } from '../shared/useOpenEbook';
import { DigitalEbooksCategoryListView, type EbookListProps } from './DigitalEbooksCategoryListView';

interface Props extends Omit<EbookListProps, 'onPress'> {
  /** Name of the screen in the event that reports an opened songbook. */
  screen: ScreenName;
}

export function DigitalEbooksSimpleListView({ screen, ...list }: Props) {
  const open = useOpenEbook(screen);
  if (list.ebooks.length) return <DigitalEbooksCategoryListView {...list} onPress={open} />;
  return (
    <EmptyList
      heading={translate('ebooks.favorites_empty_title')}
      subscription={translate('ebooks.favorites_empty_subtitle')}
    />
  );
}
