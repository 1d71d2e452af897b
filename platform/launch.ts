import { startParameters } from './startParameters';

/** What the app was launched with besides a link or a push. */
export const launchArguments = { experiments: startParameters.experiments };

/** The app draws its first screen when it's ready; until then the page has the splash screen's colour. */
export const BootSplash = { hide: async (_options?: { fade?: boolean }) => {} };
