/*
 * Fetches the two score counts that `loadDynamicFieldContentCount` stores for the marketing
 * screens.
 */
import { apiEndpoints, getApi } from '@/api';

interface Statistic {
  scores_new?: number;
  scores_official?: number;
}

export const dynamicContentFieldService = () =>
  getApi().get<Statistic>({ url: apiEndpoints.statisticEndpoint, owner: 'device', needs: [] });
