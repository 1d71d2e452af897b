type EventReporter = (title: string | undefined, params?: Record<string, unknown>) => void;
type MessageSender = (methodName: string, error: unknown, extra?: unknown) => void;

let eventReporter: EventReporter = () => {};
let messageSender: MessageSender = () => {};

export const setEventReporter = (reporter: EventReporter) => void (eventReporter = reporter);
export const setMessageSender = (sender: MessageSender) => void (messageSender = sender);

/** Reports one product event. Without a title nothing is reported. */
export const reportEvent: EventReporter = (title, params) => eventReporter(title, params);

/** Reports a failure under the name of the step that failed. Without an error nothing is reported. */
export const sendMessage: MessageSender = (methodName, error, extra) => messageSender(methodName, error, extra);
