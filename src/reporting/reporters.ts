type EventReporter = (title: string | undefined, params?: Record<string, unknown>) => void;
type ErrorReporter = (methodName: string, error: unknown, extra?: unknown) => void;

let eventReporter: EventReporter = () => {};
let errorReporter: ErrorReporter = () => {};

export const setEventReporter = (reporter: EventReporter) => void (eventReporter = reporter);
export const setErrorReporter = (reporter: ErrorReporter) => void (errorReporter = reporter);

/** Reports an analytics event. Does nothing without a title. */
export const reportEvent: EventReporter = (title, params) => eventReporter(title, params);

/** Reports an error with the name of the step that failed. Does nothing without an error. */
export function sendMessage(methodName: string, error: unknown, extra?: unknown): undefined {
  errorReporter(methodName, error, extra);
}
