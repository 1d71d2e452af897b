import type { ReactElement } from 'react';
import { useIsFocused } from '@react-navigation/native';
import { AutoFocusArea } from '@platform';
import { globalStyles } from '@/ui';

interface Props {
  route: { name: string };
  children: ReactElement;
}

function ScreenArea({ route, children }: Props) {
  return (
    <AutoFocusArea isActive={useIsFocused()} testID={route.name} style={globalStyles.flex1}>
      {children}
    </AutoFocusArea>
  );
}

/** What navigators put around each screen and tab: only the one in front takes keys, and tests find it by its route's name. */
export const screenLayout = (props: Props) => <ScreenArea {...props} />;
