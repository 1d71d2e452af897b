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

export const appEventsEmitter = {
  /** Answers with what removes the handler. */
  on<Event extends keyof AppEvents>(event: Event, handler: Handler<AppEvents[Event]>) {
    const list = handlers.get(event) ?? new Set();
    handlers.set(event, list.add(handler));
    return () => void list.delete(handler);
  },

  emit<Event extends keyof AppEvents>(event: Event, ...args: AppEvents[Event]) {
    handlers.get(event)?.forEach((handler) => (handler as Handler<AppEvents[Event]>)(...args));
  },
};
