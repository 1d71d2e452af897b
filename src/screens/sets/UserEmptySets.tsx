/*
 * Picks the message for a user without sets. It gets no id, so it recognizes the "My" list by
 * comparing userName with the translated word.
 */
import { ScrollView } from 'react-native';
import { translate } from '@/locale';
import { EmptyList, globalStyles } from '@/ui';
import { BigIconWithLabel } from './BigIconWithLabel';

export const UserEmptySets = ({ userName = '' }: { userName?: string }) =>
  userName === translate('user.my') ? (
    <ScrollView>
      <EmptyList
        icon="setsIcon"
        heading={translate('sets.empty_set_my_title')}
        subscription={translate('sets.empty_set_my_description')}
      />
    </ScrollView>
  ) : (
    <BigIconWithLabel label={`${userName} ${translate('sets.empty')}`} style={globalStyles.flex1} />
  );
