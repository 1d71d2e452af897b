/*
 * Builds the requests for experiments and analytics sessions. The methods hand back the promise
 * from `getApi()` and neither store nor catch anything, so their callers must handle replies and
 * failures. Variations from the launch arguments are converted once, when the module loads, and
 * are merged over a reply by the caller.
 */
import { launchArguments } from '@platform';
import { apiEndpoints, getApi } from '@/api';
import { device, type ExperimentsReply } from '@/core';

/** Variation numbers by experiment id. */
export type Variations = Record<string, number>;

/**
 * The values are functions, so that the time can be read for each request and not once at load.
 * The offset is turned from minutes into seconds: UTC+2 gives -120 * 60 = -7200.
 */
const clientTimeHeaders = [
  { title: 'x-kv-client-time', get: () => Date.now() },
  { title: 'x-kv-client-time-offset', get: () => new Date().getTimezoneOffset() * 60 },
];

/**
 * Values may come as strings: `{ 5236: '2' }` becomes `{ 5236: 2 }`. Without any launch arguments
 * the result is an empty object.
 */
const toVariations = (values: Record<string, string | number> = {}): Variations =>
  Object.fromEntries(Object.entries(values).map(([id, variation]) => [id, Number(variation)]));

export const abServices = {
  /** Variations from the launch arguments. They replace those in the service's reply. */
  rewrittenExperiments: toVariations(launchArguments.experiments),

  getExperiments: () =>
    getApi().get<ExperimentsReply>({
      url: apiEndpoints.experimentsEndpoint,
      owner: 'device',
      needs: ['session', 'closed_experiments'],
    }),

  registerExperiments: (event_action: string, event_category: string, variations: Variations) =>
    getApi().post({
      url: apiEndpoints.analyticsEventEndpoint,
      params: { device_id: device.uniqueId },
      payload: { event_action, event_category, experiments: JSON.stringify(variations) },
    }),

  setVariation: (experiment_id: number, variation: number) =>
    getApi().post({
      url: apiEndpoints.experimentsEndpoint,
      headerParams: clientTimeHeaders,
      payload: { experiment_id, variation },
    }),

  updateSession: (variationsJson: string) =>
    getApi().post<Pick<ExperimentsReply, 'session'>>({
      url: apiEndpoints.analyticsSessionEndpoint,
      owner: 'device',
      needs: ['session'],
      headerParams: [...clientTimeHeaders, { title: 'x-kv-ab-experiment', get: () => variationsJson }],
    }),
};
