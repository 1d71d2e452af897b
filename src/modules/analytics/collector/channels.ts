/*
 * Configures the analytics library for the app and creates its channels. This happens on import,
 * with the configuration first. As `lazy` is set, events are held back until
 * `analytics.initialize` is called.
 */
import { addEventToDebugStore } from '@/modules/debug/debugLog';
import type { ChannelName } from '../eventChannels';
import { getParameters } from '../eventContext';
import { analytics } from './analytics';
import type { CollectorRecord } from './context';
import { createAnalyticsChannel } from './createAnalyticsChannel';
import { transport } from './transport';

analytics.configure({
  lazy: true,
  transport,
  getParameters,
  logger: {
    /** Adds events to the debug log, and ignores all other messages. */
    log(_prefix, _text, data) {
      // Some messages have no data, and others, such as "set user", have data without an event.
      // Neither kind is added.
      const { event } = (data ?? {}) as Partial<CollectorRecord>;
      if (event) addEventToDebugStore(event, data as CollectorRecord);
    },
    error: () => {},
  },
});

/**
 * The `Record` type makes a missing channel a compile error when a name is added to `ChannelName`.
 */
export const analyticsChannels: Record<ChannelName, ReturnType<typeof createAnalyticsChannel>> = {
  score_events: createAnalyticsChannel('score_events'),
  kv_courses: createAnalyticsChannel('kv_courses'),
  kv_monetization: createAnalyticsChannel('kv_monetization'),
  kv_view: createAnalyticsChannel('kv_view'),
  kv_search: createAnalyticsChannel('kv_search'),
  kv_push_event: createAnalyticsChannel('kv_push_event'),
  kv_user_session: createAnalyticsChannel('kv_user_session'),
  kv_songbooks: createAnalyticsChannel('kv_songbooks'),
};
