/** What a campaign says about its push. */
interface PushAttributes {
  campaign_id?: string | number;
  campaign_name?: string;
  action_name?: string;
  /** Where a tap leads. */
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

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

/** Messages bring their attributes as text, and some their fields without `data` around them. */
export function parsePushMessage(notification: object): PushMessage {
  const { data: given }: Partial<PushMessage> = notification;
  const data = { ...(given ?? notification) } as PushMessage['data'];
  if (typeof data['attributes'] === 'string') data['attributes'] = parse(data['attributes']);
  return { ...notification, data };
}

/** Empty unless the message comes from a campaign that can be read. */
export function getPushAttributes({ data: { attributes } }: PushMessage): PushAttributes {
  return typeof attributes === 'object' && attributes ? attributes : {};
}
