import { getApi } from '@/api';

export const analyticsServices = {
  /** Tells the service which installation of the attribution service the user has. */
  linkAppsFlyer: (appsflyer_id: string | null, advertising_id?: string | null) =>
    getApi().post({ url: '/app/link/appsflyer', payload: { appsflyer_id, advertising_id } }),
};
