import { translate } from '@/locale';
import { EmptyList } from '@/ui';

export const NoComments = () => (
  <EmptyList
    icon="commentIcon"
    heading={translate('screen_comments.no_comments')}
    subscription={translate('screen_comments.be_first')}
  />
);
