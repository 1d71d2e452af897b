import { appOrigin, device } from '@platform';

const build: Record<string, string | undefined> = import.meta.env;

/** Addresses, keys and ids that each build decides. Hosts come with their scheme and no slash at the end. */
export const settings = {
  apiBaseUrl: build['VITE_API_BASE_URL'] ?? `${appOrigin}/v2`,
  /** The service's web site: legal pages, password reset, static files. */
  webHost: build['VITE_WEB_HOST'] ?? appOrigin,
  fontHost: build['VITE_FONT_HOST'] ?? appOrigin,
  /** Where the desktop music editor is presented. */
  editorSite: build['VITE_EDITOR_SITE'] ?? appOrigin,
  supportEmail: build['VITE_SUPPORT_EMAIL'] ?? 'support@vellora.example',
  appStoreId: build['VITE_APP_STORE_ID'] ?? '',
  googlePlayId: build['VITE_GOOGLE_PLAY_ID'] ?? device.bundleId,
  crashReportDsn: build['VITE_CRASH_REPORT_DSN'] ?? '',
  attributionKey: build['VITE_ATTRIBUTION_KEY'] ?? '',
};
