/**
 * Tells what happened in the app. Every floor may report; who receives is plugged in
 * by the floors above, so that none of them has to know the channels.
 */
export { AnalyticsEvents } from './analyticsEvents';
export { reportEvent, sendMessage, setEventReporter, setMessageSender } from './reporters';
