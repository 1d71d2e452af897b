import type { ComponentType } from 'react';
import { createLazyComponent } from '@/modules/navigation/createLazyComponent';
import { NavHeader } from '@/modules/navigation/NavHeader';

type Load<Name extends string> = () => Promise<NoInfer<Record<Name, ComponentType>>>;

/** A screen whose code arrives with its first use: the file, and the name under which it exports the screen. */
export const lazyScreen = <Name extends string>(load: Load<Name>, name: Name) =>
  createLazyComponent<object>(async () => (await load())[name], <NavHeader noNotifications />);

/** The same where the navigator has a header for it, as for a tab. */
export const lazyScreenWithoutHeader = <Name extends string>(load: Load<Name>, name: Name) =>
  createLazyComponent<object>(async () => (await load())[name]);
