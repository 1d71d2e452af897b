/** Reports events and errors for all layers. `root/wiring.ts` sets the functions that send them. */
export { AnalyticsEvents } from './analyticsEvents';
export { reportEvent, sendMessage, setEventReporter, setErrorReporter } from './reporters';
