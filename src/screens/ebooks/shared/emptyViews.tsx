/*
 * Message for a songbook search without results; the `alert` role makes screen readers announce
 * it.
 */
import { translate } from '@/locale';
import { EmptyList } from '@/ui';

export const DigitalEbookSearchEmptyResult = () => (
  <EmptyList
    role="alert"
    heading={translate('ebook.filter_empty_title')}
    subscription={translate('ebook.filter_empty_subtitle')}
  />
);
