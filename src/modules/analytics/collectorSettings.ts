import { AnalyticsEvents } from '@/reporting';

export interface CollectorRules {
  enabled: boolean;
  /** The longest batch, and how many records start one. */
  buffer_size: number;
  buffer_size_monetization: number;
  buffer_size_push_notifications: number;
  /** Seconds between two rounds, 0 for none. */
  buffer_interval: number;
  /** Titles that go out at once. */
  flush_triggers: string[];
  retry_count: number;
  /** In ms. */
  retry_interval: number;
}

/** How the service wants its events. */
export interface TrackerReply {
  /** The service's clock in ms. */
  time: number;
  country: string;
  rt_analytics?: CollectorRules;
  /** Of the signed-in user. The date is in seconds. */
  attributes?: { user_register_date?: number };
}

/** In force until the service has answered. */
export const defaultCollectorSettings: TrackerReply = {
  time: Date.now(),
  country: 'US',
  rt_analytics: {
    enabled: true,
    buffer_size: 20,
    buffer_size_monetization: 3,
    buffer_size_push_notifications: 1,
    buffer_interval: 40,
    flush_triggers: ['App start', AnalyticsEvents.END_APP, AnalyticsEvents.PUSH_DELIVERED],
    retry_count: 5,
    retry_interval: 1000,
  },
};
