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

/** Wraps each screen and tab. Those that aren't in front are inert. Tests find them by the name of their route. */
export const screenLayout = (props: Props) => <ScreenArea {...props} />;
