import { NavHeader } from './NavHeader';

/**
 * Header options for the first screen of a tab. The navigator needs them because the header shows before the screen's
 * code has loaded. If the screen set them itself, it would render twice.
 */
export const tabHeaderOptions = { headerShown: true, header: () => <NavHeader tab /> };
