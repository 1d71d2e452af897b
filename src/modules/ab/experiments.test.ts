/*
 * Runs the experiment thunks against the test service and compares the store, the storage and the
 * logged requests. Most tests first load experiments with `getExperiments`, since variations,
 * debug choices and participation build on the loaded list. Failures are prepared with
 * `setNextResponse`, and replies are held back with `holdResponse` where timing matters. Service,
 * storage and store are shared by all tests and are reset before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { BaseAlert } from '@platform';
import { abStorage, abStoreChunk, systemStoreChunk } from '@/core';
import { prepareApp } from '@/modules/app.test.setup';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { setEventReporter, setErrorReporter } from '@/reporting';
import { getStoreValue, resetStoreState, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { abServices } from './abServices';
import { getExperiments, registerExperiments, setVariation, updateSession, updateUnifiedId } from './abThunks';
import { getExperimentVariation, registerTourQuizBasedFeedExp } from './experimentFlags';

prepareApp();
const { dispatch } = store;
const { props, actions } = abStoreChunk;
/**
 * Adds the `/v2` prefix, so callers pass the path without it. `getLoggedRequests` in contrast
 * needs the full path.
 */
const setNextResponse = (path: string, response: object) =>
  callTestControl('next', { path: `/v2${path}`, ...response });

beforeEach(async () => {
  await callTestControl('reset', {});
  // The installation's id is written to this storage as well as to the store, so both have to be
  // emptied.
  abStorage.clear();
  dispatch(resetStoreState());
});

test('a variation stays the same until the experiments are reset in the debug menu', async () => {
  await dispatch(getExperiments(0));
  expect(getExperimentVariation(2516)).toBe(2);

  // The service now answers with 1. Mode 0 still keeps the stored 2, and mode 2 takes over the 1.
  await callTestControl('settings', { experiments: { 2516: 1 } });
  await dispatch(getExperiments(0));
  expect(getExperimentVariation(2516)).toBe(2);
  await dispatch(getExperiments(2));
  expect(getExperimentVariation(2516)).toBe(1);
});

test('a variation chosen in the debug menu applies at once, and the service stores it', async () => {
  await dispatch(getExperiments(0));
  // `setVariation` changes the experiment at the selected index, so the list must be loaded before
  // the index can be looked up.
  dispatch(actions.setExperimentIndex(getStoreValue(props.getExperiments).findIndex(({ id }) => id === 5236)));
  // Not awaited yet: the thunk changes the store before it waits for the service, and the next
  // line checks just that.
  const saveRequest = dispatch(setVariation(2));
  expect(getExperimentVariation(5236)).toBe(2);
  await saveRequest;
  // Mode 2 replaces stored variations with those of the service, so a 2 after this load shows that
  // the service has saved the choice.
  await dispatch(getExperiments(2));
  expect(getExperimentVariation(5236)).toBe(2);
});

test('a variation chosen in the debug menu stays if the service rejects it, and an alert shows the error', async () => {
  const alertSpy = vi.spyOn(BaseAlert, 'alertWithArgs').mockImplementation(() => {});
  await dispatch(getExperiments(0));
  // Loading and changing experiments use the same path. The method limits the failure to the
  // change.
  await setNextResponse('/ab/test', { method: 'POST', status: 500 });
  await dispatch(setVariation(3));
  // The thunk doesn't undo its change to the store when the request fails.
  expect(getStoreValue(props.getExperiments)[0]!.variation).toBe(3);
  expect(alertSpy).toHaveBeenCalledOnce();
  expect(alertSpy.mock.lastCall![0].message).toBe('{"status":500,"message":"Prepared by a test"}');
});

test('launch arguments can change and add experiments', async () => {
  // The thunk reads this property during each load, so a mocked getter takes effect without
  // loading the module again.
  vi.spyOn(abServices, 'rewrittenExperiments', 'get').mockReturnValue({ 5236: 2, 99: 3 });
  await dispatch(getExperiments(0));
  // The arguments replace the variation of 5236 and add 99, which the service doesn't send. 2516
  // keeps the service's value.
  expect([5236, 99, 2516].map((id) => getExperimentVariation(id))).toEqual([2, 3, 2]);
  vi.restoreAllMocks();
});

/**
 * A complete reply that merely lists nothing. It counts as a success and clears the list, unlike
 * the body `{}` further down, which counts as a failure.
 */
const emptyReply = {
  experiments: [],
  experiments_names: [],
  experiments_variations_count: [],
  experiments_files: [],
  closed_experiments: [],
  session: { id: 's', expire_duration: 5 },
};

test('a reply without experiments removes the stored ones', async () => {
  await dispatch(getExperiments(0));
  await setNextResponse('/ab/test', { body: JSON.stringify(emptyReply) });
  await dispatch(getExperiments(0));
  expect(getStoreValue(props.getExperiments)).toEqual([]);
  // The reply's `expire_duration` is stored as `expireDuration`.
  expect(getStoreValue(props.getSession)).toEqual({ id: 's', expireDuration: 5 });
});

// Covers an error status, a dropped connection and a reply without the needed fields. All three
// end in the thunk's `catch`, and its `finally` still marks the experiments as loaded.
test.each([{ status: 500 }, { drop: 'before' }, { body: '{}' }])(
  'the app opens with the stored experiments if the request for them fails with %o',
  async (response) => {
    dispatch(actions.setExperiments([{ id: 1, name: '', variation: 2, file: null }]));
    await setNextResponse('/ab/test', response);
    await dispatch(getExperiments(0));
    expect(getStoreValue(props.getExperimentsLoaded)).toBe(true);
    expect(getExperimentVariation(1)).toBe(2);
  },
);

test('if the app has stored experiments, it waits at most 3 s for new ones', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  // In the first pass nothing is stored, so no time limit is set and the app still waits after 3
  // s. The reply of that pass fills the store, so in the second pass the limit applies and the app
  // counts as loaded without a reply.
  for (const isLoaded of [false, true]) {
    dispatch(actions.setExperimentsLoaded(false));
    const { arrived, release } = holdResponse('/ab/test');
    const experimentsLoad = dispatch(getExperiments(0));
    // Makes sure that the request is really pending before the clock moves.
    await arrived;
    await vi.advanceTimersByTimeAsync(3000);
    expect(getStoreValue(props.getExperimentsLoaded)).toBe(isLoaded);
    // Lets the load finish. The second pass depends on the experiments that the first one stores
    // here.
    await release();
    await experimentsLoad;
  }
  vi.useRealTimers();
});

test('if the request for the installation’s id fails, the app starts anyway and retries at growing intervals', async () => {
  const sendMessage = vi.fn();
  setErrorReporter(sendMessage);
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  // The first request and three retries fail, so the fifth request is the one that brings the id.
  await setNextResponse('/ab/test', { status: 500, times: 4 });
  const getRequestCount = async () => (await getLoggedRequests('/v2/ab/test', 'GET')).length;

  await dispatch(updateUnifiedId());
  expect(getStoreValue(props.getIsUnifiedIdLoading)).toBe(false);
  // Each pair holds the seconds to advance and the total number of requests after that. The total
  // is 2 after 0 s, because the first retry follows the failed request at once. The next delays
  // are 2 ** 0, 2 ** 1 and 2 ** 2 seconds.
  for (const [seconds, count] of [
    [0, 2],
    [1, 3],
    [2, 4],
    [4, 5],
  ] as const) {
    // The timer for a retry is set after the previous request has failed, so the clock has to move
    // one delay at a time.
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    await vi.waitFor(async () => expect(await getRequestCount()).toBe(count));
  }
  await vi.waitFor(() => expect(abStorage.get('unifiedId')).toMatch(/^\w{32}$/));
  expect(getStoreValue(props.getUnifiedId)).toBe(abStorage.get('unifiedId'));
  // The first failure is reported; those of the retries are swallowed.
  expect(sendMessage).toHaveBeenCalledExactlyOnceWith('updateUnifiedId', expect.anything(), undefined);
  vi.useRealTimers();
});

test('an installation keeps its id, and doesn’t request it again', async () => {
  abStorage.set('unifiedId', 'mine');
  await dispatch(updateUnifiedId());
  expect(await getLoggedRequests('/v2/ab/test', 'GET')).toEqual([]);
  // This reply can carry an id too, but `storeUnifiedId` doesn't overwrite one that exists.
  await dispatch(getExperiments(0));
  expect(abStorage.get('unifiedId')).toBe('mine');
});

test('participation is only reported to the service for experiments that the app has loaded', async () => {
  const reportEvent = vi.fn();
  setEventReporter(reportEvent);
  // Nothing is loaded yet, so no id is left after filtering and the thunk returns without a
  // request.
  await dispatch(registerExperiments([4924]));
  expect(await getLoggedRequests('/v2/analytics/event', 'POST')).toEqual([]);

  await dispatch(getExperiments(0));
  // Id 1 isn't among the loaded experiments and is dropped. The other two appear in ascending
  // order in the JSON, because JavaScript puts integer-like keys of an object in that order.
  await dispatch(registerExperiments({ ids: [5236, 4924, 1], action: 'close_tour', category: '' }));
  await dispatch(registerTourQuizBasedFeedExp());
  // `registerTourQuizBasedFeedExp` doesn't wait for its report to the service, so the second
  // request may arrive after the thunk has ended.
  await vi.waitFor(async () => {
    const forms = (await getLoggedRequests('/v2/analytics/event', 'POST')).map(({ form }) => form);
    expect(forms).toEqual([
      { event_action: 'close_tour', event_category: '', experiments: '{"4924":1,"5236":1}' },
      { event_action: 'register', event_category: 'AB flow', experiments: '{"4924":1}' },
    ]);
  });
  expect(getStoreValue(props.getTourQuizBasedFeedVariation)).toBe(1);
  // One event in total: `registerExperiments` sends none by itself, so the call for `close_tour`
  // adds nothing here.
  expect(reportEvent).toHaveBeenCalledExactlyOnceWith('Experiment User Participate', { value: 4924 });
});

test('the request for an analytics session contains the time and the experiments of the device', async () => {
  dispatch(systemStoreChunk.actions.setNetwork(null));
  // The ids are stored as 4, 2, while the header is expected to list 2 first.
  dispatch(actions.setExperiments([4, 2].map((id) => ({ id, name: '', variation: 1, file: null }))));
  await dispatch(updateSession());
  const [request] = await getLoggedRequests('/v2/analytics/session', 'POST');
  expect(request!.headers).toMatchObject({
    'x-kv-client-time': expect.stringMatching(/^\d{13}$/),
    'x-kv-client-time-offset': expect.stringMatching(/^-?\d+$/),
    'x-kv-ab-experiment': '{"2":1,"4":1}',
  });
  // The id may be any text that isn't empty.
  expect(getStoreValue(props.getSession)).toEqual({ id: expect.stringMatching(/./), expireDuration: 600 });
});
