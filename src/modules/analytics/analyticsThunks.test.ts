/*
 * Tests attribution from the thunks down to the recorded calls of the AppsFlyer SDK and the
 * requests that reach the test service. `testHooks` records SDK calls and can make one fail or
 * deliver a conversion report. Since the thunks don't return promises, the tests wait for a
 * visible result before they check the rest. Requests, store, calls and mocks are all reset before
 * each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { testHooks } from '@platform/testHooks';
import { prepareApp } from '@/modules/app.test.setup';
import { setEventReporter, setErrorReporter } from '@/reporting';
import { getStoreValue, resetStoreState, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { analyticsStoreChunk } from './analyticsStoreChunk';
import { analyticsThunks } from './analyticsThunks';
import { appsFlyerEvent } from './appsFlyerEvent';

prepareApp();
const { dispatch } = store;
const { actions, props } = analyticsStoreChunk;
const [reportEvent, sendMessage] = [vi.fn(), vi.fn()];
setEventReporter(reportEvent);
setErrorReporter(sendMessage);

/**
 * Returns the argument list of each recorded call to one SDK method.
 */
const getCalls = (api: string) =>
  testHooks.calls.filter((call) => call.api === `AppsFlyer.${api}`).map(({ args }) => args);
const getLinkRequests = async () => (await getLoggedRequests('/v2/app/link/appsflyer')).map(({ form }) => form);

beforeEach(async () => {
  await callTestControl('reset', {});
  dispatch(resetStoreState());
  testHooks.clearCalls();
  vi.clearAllMocks();
});

test('the attribution service receives the user’s id, and our service receives the attribution id', async () => {
  dispatch(actions.setProfile({ isAuthorized: true, userId: 7, email: null, trackingId: null }));
  dispatch(analyticsThunks.initAppsFlyerThunk());
  // The start event is logged only after the user id is set, the SDK has started and the
  // installation id has arrived. Waiting for it therefore covers the earlier steps.
  await vi.waitFor(() => expect(getCalls('logEvent')).toHaveLength(1));
  // The SDK gets the id as a string. The second argument is the callback that goes on to start the
  // SDK.
  expect(getCalls('setCustomerUserId')).toEqual([['7', expect.anything()]]);
  expect(getCalls('logEvent')[0]!.slice(0, 2)).toEqual([
    'af_app_start',
    expect.objectContaining({ user_id: 7, client_name: 'VL_ANDROID' }),
  ]);

  const appsflyer_id = getStoreValue(props.getAppsFlyerUID);
  // The link request isn't awaited by the thunk and may arrive after the event, so it needs its
  // own wait.
  await vi.waitFor(async () => expect(await getLinkRequests()).toEqual([{ appsflyer_id }]));
  expect(reportEvent).toHaveBeenCalledExactlyOnceWith('appsflyerUninstallInit', undefined);
  expect(getStoreValue(props.getConversionData)).toEqual({ af_status: 'Organic' });
  // The listener unsubscribes after its first report, so this one must not replace the stored
  // data.
  testHooks.conversion({ af_status: 'Later' });
  expect(getStoreValue(props.getConversionData)).toEqual({ af_status: 'Organic' });

  dispatch(analyticsThunks.reLinkAppsFlyerThunk());
  await vi.waitFor(async () => expect(await getLinkRequests()).toHaveLength(2));
});

// The reported name tells which step failed: starting the SDK or getting the installation id. Both
// come before the start event, so no event is logged.
test.each([
  ['AppsFlyer.initSdk', 'errorAppsflyer'],
  ['AppsFlyer.getAppsFlyerUID', 'iniAppsFlyerSdk'],
])('if %s fails, the error is reported and the attribution service receives no events', async (api, methodName) => {
  testHooks.fail(api);
  dispatch(analyticsThunks.initAppsFlyerThunk());
  await vi.waitFor(() => expect(sendMessage).toHaveBeenCalledExactlyOnceWith(methodName, expect.any(Error), undefined));
  expect(getCalls('logEvent')).toEqual([]);
});

// `screen` is normally the current screen in the store. The user id is null here because the store
// has just been reset.
test('parameters of the caller replace the defaults of an attribution event', async () => {
  appsFlyerEvent('pushSubscribe', { screen: 'Settings' });
  await vi.waitFor(() => expect(getCalls('logEvent')).toHaveLength(1));
  expect(getCalls('logEvent')[0]!.slice(0, 2)).toEqual([
    'push_subscribe',
    expect.objectContaining({ screen: 'Settings', user_id: null }),
  ]);
});
