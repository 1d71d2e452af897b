import { createStateOutsideStore } from '@/store';

/** Events that open the sheets of the score screen, with their arguments. */
export interface AppEvents {
  presentScoreRate: [score: object, context: string];
  presentScoreMixer: [];
  presentScoreZoomSettings: [];
  presentScoreGeneralSettings: [];
  presentScorePdfSettings: [];
  presentScoreMetronomeSettings: [];
  presentScoreDownloadButtons: [];
  presentScoreDescription: [];
}

/** Declared as a method, so that a handler may accept a narrower type than the event has. */
type Handler<Arguments extends unknown[]> = { handle(...args: Arguments): void }['handle'];

const handlers = new Map<keyof AppEvents, Set<Handler<never>>>();

/** Events that no handler has received yet, because some sheets load after the first screen. */
const pending = createStateOutsideStore('user', () => ({ events: new Map<keyof AppEvents, unknown[]>() }));

export const appEventsEmitter = {
  /** Calls the handler at once if its event is waiting. Returns a function that removes the handler. */
  on<Event extends keyof AppEvents>(event: Event, handler: Handler<AppEvents[Event]>) {
    const eventHandlers = handlers.get(event) ?? new Set();
    handlers.set(event, eventHandlers.add(handler));
    const pendingArgs = pending.events.get(event) as AppEvents[Event] | undefined;
    pending.events.delete(event);
    if (pendingArgs) handler(...pendingArgs);
    return () => void eventHandlers.delete(handler);
  },

  emit<Event extends keyof AppEvents>(event: Event, ...args: AppEvents[Event]) {
    const eventHandlers = handlers.get(event);
    if (eventHandlers?.size) eventHandlers.forEach((handler) => (handler as Handler<AppEvents[Event]>)(...args));
    else pending.events.set(event, args);
  },

  /** Called when the user leaves a score, so that its sheets don't open elsewhere. */
  clearPendingEvents: () => pending.events.clear(),
};
