import { createModuleState } from '@/store';

/** Events that open a sheet of the score screen from anywhere, with what they carry. */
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

/** Written as a method, so that a listener may name a narrower type than the event does. */
type Handler<Arguments extends unknown[]> = { handle(...args: Arguments): void }['handle'];

const handlers = new Map<keyof AppEvents, Set<Handler<never>>>();

/** What has come before there was a sheet for it: some arrive after the first screen. */
const waiting = createModuleState('user', () => ({ events: new Map<keyof AppEvents, unknown[]>() }));

export const appEventsEmitter = {
  /** Answers with what removes the handler. */
  on<Event extends keyof AppEvents>(event: Event, handler: Handler<AppEvents[Event]>) {
    const list = handlers.get(event) ?? new Set();
    handlers.set(event, list.add(handler));
    const early = waiting.events.get(event) as AppEvents[Event] | undefined;
    waiting.events.delete(event);
    if (early) (handler as Handler<AppEvents[Event]>)(...early);
    return () => void list.delete(handler);
  },

  emit<Event extends keyof AppEvents>(event: Event, ...args: AppEvents[Event]) {
    const list = handlers.get(event);
    if (list?.size) list.forEach((handler) => (handler as Handler<AppEvents[Event]>)(...args));
    else waiting.events.set(event, args);
  },

  /** Who has left what the events were about mustn't meet their sheets elsewhere. */
  dropWaiting: () => waiting.events.clear(),
};
