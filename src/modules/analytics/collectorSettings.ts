import { AnalyticsEvents } from '@/reporting';

const collectorSettings = {
  enabled: true,
  /** Maximum number of records in a batch. Once this many are waiting, a batch is sent. */
  buffer_size: 20,
  buffer_size_monetization: 3,
  buffer_size_push_notifications: 1,
  /** Interval in seconds at which waiting records are sent, or 0 for none. */
  buffer_interval: 40,
  /** Titles of events that cause a batch to be sent at once. */
  flush_triggers: ['App start', AnalyticsEvents.END_APP, AnalyticsEvents.PUSH_DELIVERED],
  retry_count: 5,
  /** In ms. */
  retry_interval: 1000,
};
export type CollectorSettings = typeof collectorSettings;

/** The service's reply with its settings for analytics. */
export interface TrackerReply {
  /** The service's time in ms. */
  time: number;
  country: string;
  rt_analytics?: CollectorSettings;
  /** Attributes of the signed-in user. The date is in seconds. */
  attributes?: { user_register_date?: number };
}

/** Settings that apply until the service has sent its own. */
export const defaultTrackerReply: TrackerReply = { time: Date.now(), country: 'US', rt_analytics: collectorSettings };
