/**
 * Tells what happened in the app. Every layer may report; who receives is plugged in
 * by the layers above, so that none of them has to know the channels.
 */
export { AnalyticsEvents } from './analyticsEvents';
export { catchAndReport } from './catchAndReport';
export { reportEvent, sendMessage, setEventReporter, setMessageSender } from './reporters';
