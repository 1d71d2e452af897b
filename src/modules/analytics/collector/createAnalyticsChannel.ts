/*
 * Turns events into flat records and hands them to the transport under a channel name. A sender
 * checks whether tracking is enabled, then either runs the delivery or pushes it to the shared
 * `lazyEvents`. The delivery encodes the event's own parameters, adds common and channel
 * parameters, drops repeats for the once-only senders and calls the transport. As the record is
 * built on delivery, a held-back event gets the parameters that apply then, not those at the time
 * of the call.
 */
import { commonEventParams } from './analytics';
import { analyticsLogger, type CollectorRecord, context, withConfigurationWarning, type Params } from './context';

interface CollectorEvent extends Params {
  event: string;
  params?: Params;
}

/**
 * Strings take the text slot with value 0, arrays fill both slots, and other values leave the text
 * empty. So { a: 'x', b: 3, c: ['y', 2] } gives the texts 'x', '', 'y' and the values 0, 3, 2.
 */
function encodeValue(value: unknown): [text: unknown, value: unknown] {
  if (typeof value === 'string') return [value, 0];
  return Array.isArray(value) ? [value[0], value[1]] : ['', value];
}

/** Converts parameters to three parallel lists, which is the format that the service expects. */
export function getEventParams(params?: Params) {
  if (!params) return {};
  const entries = Object.entries(params).filter(([, value]) => value !== undefined);
  const encodedValues = entries.map(([, value]) => encodeValue(value));
  return {
    'params.key': entries.map(([key]) => key),
    'params.str_value': encodedValues.map(([text]) => text),
    'params.value': encodedValues.map(([, value]) => value),
  };
}

function buildRecord({ event, params, ...rest }: CollectorEvent): CollectorRecord {
  const baseRecord = { event, ...getEventParams(params), ...rest };
  // With this function, the checks, common parameters, session id and real-time parameters below
  // are skipped.
  if (context.getParameters) return { ...baseRecord, ...context.getParameters() };

  const { global, explicit } = commonEventParams;
  analyticsLogger.required(explicit['unified_id'], 'unified_id');
  analyticsLogger.required(explicit['screen'], 'screen');
  const session_id = context.getSessionId?.() ?? '';
  // Later spreads win, so an explicit parameter replaces a global one or an event field of the
  // same name.
  return { ...baseRecord, ...global, ...explicit, session_id, ...context.getRealTimeParams?.(event) };
}

/** Creates a channel, which adds its name to each of its events. The service sorts the events by this name. */
export function createAnalyticsChannel(name: string, { getParameters }: { getParameters?: () => Params } = {}) {
  const channelParams: Params = { _type: name };
  let channelContext: Params = {};
  const sentEventKeys = new Set<string>();

  function buildChannelRecord(event: CollectorEvent): CollectorRecord {
    const record = buildRecord(event);
    if (getParameters) return { _type: name, ...record, ...getParameters() };
    return { ...record, ...channelParams, ...channelContext };
  }

  function registerIfNew(record: CollectorRecord, key?: string) {
    const value = key && record[key];
    // The type is kept, so 5 and '5' count as different values. Missing values and objects all
    // share ''.
    const eventKey = JSON.stringify([record.event, key && (['string', 'number'].includes(typeof value) ? value : '')]);
    return !sentEventKeys.has(eventKey) && !!sentEventKeys.add(eventKey);
  }

  const createSender =
    (method: 'send' | 'queue', operation: string, isOnce = false) =>
    (event: CollectorEvent, key?: string) => {
      if (!context.trackingEnabled) {
        analyticsLogger.log('tracking is disabled. Events will not be sent');
        return;
      }
      const deliverEvent = () => {
        const record = buildChannelRecord(event);
        if (isOnce && !registerIfNew(record, key)) return;
        context.transport?.[method](record, name);
        analyticsLogger.log(`${operation} "${name}" channel event`, record);
      };
      if (context.shouldSendLazyEvents) context.lazyEvents.push(deliverEvent);
      else deliverEvent();
    };

  const channel = {
    send: createSender('queue', 'send'),
    sendImmediately: createSender('send', 'sendImmediately'),
    /** Sends each event title only once or, if `key` is given, once for each value of that field. */
    sendOnce: createSender('queue', 'send', true),
    sendImmediatelyOnce: createSender('send', 'sendImmediately', true),
    setParams(params: Params) {
      Object.assign(channelParams, params);
      analyticsLogger.log(`set "${name}" channel params`);
    },
    setContext(params: Params) {
      // Replaces the whole context, whereas `setParams` merges into the earlier parameters.
      channelContext = params;
      analyticsLogger.log(`set "${name}" channel context`);
    },
  };
  return withConfigurationWarning(channel, name);
}
