import { http } from '@platform';
import { apiConstants, apiEndpoints, buildHeaders, defaultRequestTimeout, getApi } from '@/api';
import type { TrackerReply } from './collectorSettings';

export const analyticsServices = {
  /** Tells the service which installation of the attribution service the user has. */
  linkAppsFlyer: (appsflyer_id: string | null, advertising_id?: string | null) =>
    getApi().post({ url: apiEndpoints.appsFlyerLinkEndpoint, payload: { appsflyer_id, advertising_id } }),

  getTracker: (owner?: 'device') =>
    getApi().get<TrackerReply>({ url: apiEndpoints.analyticsTrackerEndpoint, owner, needs: [] }),

  /** Hands events over. The header says that this is a form, but it is JSON. */
  sendRecords: async (records: object[]) =>
    http.request(apiConstants.apiProdUrl + apiEndpoints.rtSendEventsEndpoint, {
      method: 'POST',
      headers: await buildHeaders(),
      body: JSON.stringify(records),
      timeout: defaultRequestTimeout,
    }),
};
