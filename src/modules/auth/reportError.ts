import { isResponse, readErrorBody } from '@/api';
import { device, openLink, buildTimeConfig } from '@/core';
import { legacyUtils } from '@/records/legacyUtils';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { presentAlert } from '@/ui';

type Failure = { message?: string; status?: number; code?: string | number; cause?: string } | null | undefined;

/** Converts an error to JSON, with an `Error`'s message and a `Response`'s body, which `JSON.stringify` leaves out. */
async function toJson(failure: unknown) {
  if (isResponse(failure)) return JSON.stringify({ status: failure.status, ...(await readErrorBody(failure)) });
  return JSON.stringify(failure instanceof Error ? Object.assign({ message: failure.message }, failure) : failure);
}

async function composeBody(profile: { ownName?: string | null }, place?: string, failure?: unknown, email?: string) {
  const { appName, bundleId, appVersion, buildNumber, systemName, systemVersion, brand, model } = device;
  const installedAt = await device.getFirstInstallTime();
  const lines = [
    'Hello!\n\n\n Please type your text here \n',
    `I have found an error in ${appName}.`,
    `App Info: ${bundleId} ${appVersion} (${buildNumber})`,
    `Device Info: ${systemName}, ${systemVersion}, ${brand}, ${model}`,
    profile.ownName && `Username: ${profile.ownName}`,
    installedAt && `First time install: ${legacyUtils.formatDate(installedAt)}`,
    place && `Place: ${place}`,
    !!failure && `Error: ${await toJson(failure)}`,
    email && `Email: ${email}`,
  ];
  return lines.map((line) => (line ? `${line}\n` : '')).join('');
}

/** Opens an email to customer support, with details of the app, the device and the error. */
export async function bugReportAction(
  profile: { ownName?: string | null },
  place?: string,
  failure?: unknown,
  email?: string,
) {
  reportEvent(AnalyticsEvents.LOGIN_BUG_REPORT);
  const subject = encodeURIComponent('Vellora Mobile App: Bug report');
  const body = encodeURIComponent(await composeBody(profile, place, failure, email));
  await openLink(`mailto:${buildTimeConfig.supportEmail}?subject=${subject}&body=${body}`);
}

/** Returns the text of the alert. The message comes first for the user, and again in the details for support. */
function describeFailure(failure: Failure, code?: string | number) {
  const { message, status, code: ownCode, cause } = failure ?? {};
  return [
    message,
    code && `\ncode: ${code}`,
    status && ` status: ${status}`,
    ownCode && ` code: ${ownCode}`,
    cause && ` cause: ${cause}`,
    message && ` message: ${message}`,
  ]
    .filter(Boolean)
    .join('');
}

/** Shows an alert about a failed sign-in with Google, Apple or Facebook, and offers to report it. */
export async function reportError(failure: unknown, place: string, code?: string | number) {
  const buttonId = await presentAlert({
    title: 'alerts.error_login_facebook.title',
    rawMessage: describeFailure(failure as Failure, code),
    cancelable: true,
    buttons: [{ id: 'report', style: 'default', rawText: 'Report this issue' }],
  });
  if (buttonId === 'report') await bugReportAction({}, place, failure);
}
