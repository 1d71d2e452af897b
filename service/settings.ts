const createDefaults = () => ({
  clock_shift_s: 0,
  captcha: false,
  consent_screen: null as 'korean' | null,
  switches: {
    'auth.google': true,
    'auth.apple': true,
    'auth.facebook': true,
    'auth.consent': false,
    'test.analytics': false,
  },
  /** Variations by experiment id. */
  experiments: { 5236: 1, 4876: 2, 4924: 1, 2516: 2, 5362: 2, 5113: 1, 5248: 1 } as Record<string, number>,
  rt_analytics: {
    enabled: true,
    buffer_size: 20,
    buffer_size_monetization: 3,
    buffer_size_push_notifications: 1,
    buffer_interval: 40,
    flush_triggers: ['App start', 'App: end', 'Push Delivered'],
    retry_count: 5,
    retry_interval: 1000,
  },
});

/** Settings that tests can change with `POST /__test/settings`, which uses the same names. */
export const settings = createDefaults();

export const resetSettings = () => void Object.assign(settings, createDefaults());
