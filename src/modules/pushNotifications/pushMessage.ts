/** Data that a campaign sends with a push notification. */
interface PushAttributes {
  campaign_id?: string | number;
  campaign_name?: string;
  action_name?: string;
  /** Link to open when the notification is tapped. */
  url?: string;
  push_type?: string;
  sent_timestamp?: number;
  title?: string;
  message?: string;
}

export interface PushMessage {
  id?: string | number;
  data: Record<string, unknown>;
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

/** Parses `attributes`, which arrive as JSON. If a notification has no `data`, its own fields are used as `data`. */
export function parsePushMessage(notification: object): PushMessage {
  const { data: originalData }: Partial<PushMessage> = notification;
  const data = { ...(originalData ?? notification) } as PushMessage['data'];
  if (typeof data['attributes'] === 'string') data['attributes'] = parseJson(data['attributes']);
  return { ...notification, data };
}

/** Returns what the campaign sent, or an empty object if that's missing or unreadable. */
export function getMessageAttributes({ data: { attributes } }: PushMessage): PushAttributes {
  return typeof attributes === 'object' && attributes ? attributes : {};
}
