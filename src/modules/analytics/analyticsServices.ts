import { http } from '@platform';
import { apiConstants, apiEndpoints, buildHeaders, defaultRequestTimeout, getApi } from '@/api';
import type { TrackerReply } from './collectorSettings';

export const analyticsServices = {
  /** Links the user to this installation, by its id in the attribution service and the device's advertising id. */
  linkAppsFlyer: (appsflyer_id: string | null, advertising_id?: string | null) =>
    getApi().post({ url: apiEndpoints.appsFlyerLinkEndpoint, payload: { appsflyer_id, advertising_id } }),

  getTracker: (owner?: 'device') =>
    getApi().get<TrackerReply>({ url: apiEndpoints.analyticsTrackerEndpoint, owner, needs: [] }),

  /** Sends events. The body is JSON, although the `Content-Type` header says that it's a form. */
  sendRecords: async (records: object[]) =>
    http.request(apiConstants.apiProdUrl + apiEndpoints.rtSendEventsEndpoint, {
      method: 'POST',
      headers: await buildHeaders(),
      body: JSON.stringify(records),
      timeout: defaultRequestTimeout,
    }),
};
