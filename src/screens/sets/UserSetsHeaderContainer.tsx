/*
 * Gives the sets screens a common header whose back button uses NavigationService, and wraps the
 * right-hand element in a function, as rightBlock expects.
 */
import type { ReactNode } from 'react';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { AppNavigationHeaderView } from '@/ui';

interface Props {
  headerTitle?: string;
  rightComponent?: ReactNode;
}

export const UserSetsHeaderContainer = ({ headerTitle, rightComponent }: Props) => (
  <AppNavigationHeaderView title={headerTitle} goBack={NavigationService.goBack} rightBlock={() => rightComponent} />
);
