import type { ComponentType } from 'react';
import { createLazyComponent } from '@/modules/navigation/createLazyComponent';
import { NavHeader } from '@/modules/navigation/NavHeader';

type Load<Name extends string> = () => Promise<NoInfer<Record<Name, ComponentType>>>;

/** Creates a screen whose code loads on first use. `load` imports the file, and `name` is the screen's export. */
export const createLazyScreen = <Name extends string>(load: Load<Name>, name: Name) =>
  createLazyComponent<object>(async () => (await load())[name], <NavHeader noNotifications />);

/** Like `createLazyScreen`, but shows no header above a loading error, because the navigator already has one. */
export const createLazyScreenBelowHeader = <Name extends string>(load: Load<Name>, name: Name) =>
  createLazyComponent<object>(async () => (await load())[name]);
