/*
 * Holds the controls of the analytics library: its options, the tracking switch, the events held
 * back and the common parameters. The methods write to the shared `context` and
 * `commonEventParams`, so a change applies to the whole library and not to one channel.
 * `configure` should come first. Methods called earlier still take effect, but leave an error
 * message that `configure` logs.
 */
import {
  analyticsLogger,
  type CollectorOptions,
  context,
  earlyErrors,
  withConfigurationWarning,
  type Params,
} from './context';

/** Parameters for all events, from `setUser`, `setScreen` and so on. Not used if `getParameters` is configured. */
export const commonEventParams = { global: {} as Params, explicit: {} as Params };

/**
 * Puts new objects in place of the old ones, so read them through `commonEventParams` instead of
 * keeping a reference.
 */
export const clearParams = () => void Object.assign(commonEventParams, { global: {}, explicit: {} });

/**
 * Merges the parameters, so keys that aren't given keep their earlier values.
 */
const setExplicitParams = (params: Params) => void Object.assign(commonEventParams.explicit, params);

/**
 * Drops null and undefined, but keeps 0, false and empty strings.
 */
const compact = (params: Params) => Object.fromEntries(Object.entries(params).filter(([, value]) => value != null));

export const analytics = withConfigurationWarning({
  /** Sets the options. Only the first call has an effect. */
  configure(options: CollectorOptions) {
    if (context.configured) analyticsLogger.log('service is already configured');
    else Object.assign(context, options, { configured: true, shouldSendLazyEvents: !!options.lazy });
    // Runs after the options are set, so that the configured logger gets the messages. `splice(0)`
    // also empties the list, so each is logged once.
    earlyErrors.splice(0).forEach((text) => analyticsLogger.error(text));
  },

  /** Sends the events that were held back. Later ones aren't held back any more. */
  initialize() {
    context.shouldSendLazyEvents = false;
    // Empties the list as it takes the events, so a second call doesn't send them again.
    context.lazyEvents.splice(0).forEach((send) => send());
  },

  enableTracking() {
    context.trackingEnabled = true;
    analyticsLogger.log('enable tracking');
  },
  disableTracking() {
    context.trackingEnabled = false;
    analyticsLogger.log('disable tracking');
  },

  setGlobalParams(params: Params) {
    Object.assign(commonEventParams.global, params);
    analyticsLogger.log('set global params', params);
  },
  setUser(user: { id?: number | string | null; joinDate?: number | string | null; auth?: string | null }) {
    setExplicitParams(compact({ user_id: user.id, user_registered: user.joinDate, auth: user.auth }));
    analyticsLogger.log('set user', user);
  },
  setUnifiedId(unified_id: string) {
    setExplicitParams({ unified_id });
    analyticsLogger.log('set unified_id', unified_id);
  },
  setExperiments(ab: unknown[] | Params) {
    // An array becomes the single parameter `ab`, while an object adds one parameter per key: `{
    // 7: 2 }` sets parameter 7 to 2.
    setExplicitParams(Array.isArray(ab) ? { ab } : ab);
    analyticsLogger.log('set experiments', ab);
  },
  setScreen(screen: string) {
    setExplicitParams({ screen });
    analyticsLogger.log('set screen', screen);
  },
});
