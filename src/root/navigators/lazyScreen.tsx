import type { ComponentType } from 'react';
import { lazyComponent } from '@/modules/navigation/lazyComponent';
import { NavHeader } from '@/modules/navigation/NavHeader';

type Load<Name extends string> = () => Promise<NoInfer<Record<Name, ComponentType>>>;

/** A screen whose code arrives with its first use: the file, and the name under which it exports the screen. */
export const lazyScreen = <Name extends string>(load: Load<Name>, name: Name) =>
  lazyComponent<object>(async () => (await load())[name], <NavHeader noNotifications />);

/** The same where the navigator has a header for it, as for a tab. */
export const lazyBelowHeader = <Name extends string>(load: Load<Name>, name: Name) =>
  lazyComponent<object>(async () => (await load())[name]);
