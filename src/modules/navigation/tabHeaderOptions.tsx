import { NavHeader } from './NavHeader';

/**
 * For a tab's first screen. It stands from the start on: the screen's code may still be on its way, and a header that the
 * screen brings itself would draw it twice.
 */
export const tabHeaderOptions = { headerShown: true, header: () => <NavHeader tab /> };
