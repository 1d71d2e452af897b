import { startParameters } from './startParameters';

/** Launch arguments of the app. `experiments` overrides the A/B test variations that the service assigns. */
export const launchArguments = { experiments: startParameters.experiments };

/** Does nothing, because the page itself shows the logo until the app renders its first screen. */
export const BootSplash = { hide: async (_options?: { fade?: boolean }) => {} };
