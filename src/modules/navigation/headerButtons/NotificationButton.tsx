/*
 * Shows the bell with the store's activity count as its badge, and opens the activity screen.
 */
import { getActivityNotificationCount } from '@/legacy/activity';
import { useValues } from '@/store';
import { NavigationIconButton } from '@/ui';
import { NavigationService } from '../NavigationService';
import { Screen } from '../screenNames';

/**
 * Needs nothing from the component, so one function serves all renders.
 */
const openActivity = () => NavigationService.navigate(Screen.activity);

export function NotificationButton() {
  const [count] = useValues([getActivityNotificationCount]);
  return <NavigationIconButton svg="ic_bell" badgeCount={count} onPress={openActivity} />;
}
