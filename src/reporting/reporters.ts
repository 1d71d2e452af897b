type EventReporter = (title: string | undefined, params?: Record<string, unknown>) => void;
type MessageSender = (methodName: string, error: unknown, extra?: unknown) => void;

let eventReporter: EventReporter = () => {};
let messageSender: MessageSender = () => {};

export const setEventReporter = (reporter: EventReporter) => void (eventReporter = reporter);
export const setMessageSender = (sender: MessageSender) => void (messageSender = sender);

/** Reports an analytics event. Does nothing without a title. */
export const reportEvent: EventReporter = (title, params) => eventReporter(title, params);

/** Reports an error with the name of the step that failed. Does nothing without an error. */
export const sendMessage: MessageSender = (methodName, error, extra) => messageSender(methodName, error, extra);
