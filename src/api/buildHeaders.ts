import { http, NativeMD5 } from '@platform';
import { abStoreChunk, getExperimentsIds, getUnifiedId } from '@/core';
import { orReport } from '@/reporting';
import { type RootState, store } from '@/store';
import { getServerTimestamp, type ServerValues } from './apiStoreChunk';
import { apiConstants, apiEndpoints } from './endpoints';
import { getKivoAppHeaders, getMinRequiredAPIHeaders } from './headers';

export const getClientId = () => orReport('getClientId', '', () => NativeMD5.getClientId());

/** A push may start the app without screens, and so without chunks. */
const isHeadless = (state: RootState) => !state['modules'];

/** Nobody has asked for the service's time yet, and there is no place to keep it. */
async function requestTime() {
  const headers = await getMinRequiredAPIHeaders();
  const response = await http.request(apiConstants.apiProdUrl + apiEndpoints.commonHello, { headers });
  const { timestamp } = (await response.json()) as ServerValues;
  return timestamp ? timestamp * 1000 : Date.now();
}

/** The headers of the older requests and of those that carry events. */
export async function buildHeaders() {
  const state = store.getState();
  const headless = isHeadless(state);
  const added = {
    'X-KV-SESSION-ID': headless ? '' : abStoreChunk.props.getSession(state).id,
    'X-KV-UNIFIED-ID': getUnifiedId(),
    'x-kv-ab-experiment': headless ? '' : getExperimentsIds(state),
  };

  const time = headless ? await requestTime() : getServerTimestamp(state);
  const headers = await getKivoAppHeaders({ get: () => time });
  for (const [name, value] of Object.entries(added)) if (value) headers.set(name, value);
  return headers;
}
