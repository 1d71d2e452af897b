import { Localization } from '@platform';
import { apiEndpoints, getApi } from '@/api';
import { getCountry } from '@/core';
import { getCurrentLocaleCode } from '@/locale';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { getStoreValue, globalStorage } from '@/store';
import { analyticsServices } from './analyticsServices';

const lastSentAtKey = 'initRTAttributes';
const day = 24 * 60 * 60 * 1000;

async function getRegistrationDate() {
  try {
    const { attributes } = await analyticsServices.getTracker();
    return attributes?.user_register_date;
  } catch {
    return undefined;
  }
}

async function sendAttributes() {
  const payload = {
    user_language: `${getCurrentLocaleCode()}/${getCountry().toLowerCase()}`,
    user_first_visit_date: await getRegistrationDate(),
    user_timezone: Localization.timeZone,
    full_update: 1,
  };
  await getApi().put({ url: apiEndpoints.userAttributesEndpoint, payload });
}

/** Returns whether the daily update is due. If so, marks it as done. */
function claimDailyUpdate() {
  const sentAt = globalStorage.get(lastSentAtKey);
  if (typeof sentAt === 'string' && Math.abs(Date.now() - Date.parse(sentAt)) <= day) return false;
  globalStorage.set(lastSentAtKey, new Date().toISOString());
  return true;
}

/** Sends the signed-in user's language, time zone and sign-up date to the service: once a day, or whenever forced. */
export async function initRTAttributes(isForced = false) {
  if (getStoreValue(getIsAuthorized) && (isForced || claimDailyUpdate())) await sendAttributes().catch(() => {});
}
