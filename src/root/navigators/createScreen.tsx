import type { ComponentType } from 'react';
import { createLazyComponent } from '@/modules/navigation/createLazyComponent';
import { NavHeader } from '@/modules/navigation/NavHeader';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';

/** Returns the entry of a screen whose code loads on first use. The screen is the default export of its file. */
export const createScreen = (
  name: ScreenEntry['name'],
  load: () => Promise<{ default: ComponentType }>,
  options?: ScreenEntry['options'],
) => ({
  name,
  component: createLazyComponent(
    async () => (await load()).default,
    // Shown above a loading error. Some screens already have a header from the navigator.
    options?.headerShown ? undefined : <NavHeader noNotifications />,
  ),
  options,
});
