import type { ComponentType } from 'react';
import { lazyComponent } from '@/modules/navigation/lazyComponent';
import { NavHeader } from '@/modules/navigation/NavHeader';

/** A screen whose code arrives with its first use: the file, and the name under which it exports the screen. */
export const lazyScreen = <Name extends string>(
  load: () => Promise<NoInfer<Record<Name, ComponentType>>>,
  name: Name,
) => lazyComponent<object>(async () => (await load())[name], <NavHeader noNotifications />);
