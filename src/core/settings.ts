import { appOrigin, device } from '@platform';

const env: Record<string, string | undefined> = import.meta.env;

const apiBaseUrl = env['VITE_API_BASE_URL'] ?? `${appOrigin}/v2`;
const serviceOrigin = new URL(apiBaseUrl, appOrigin).origin;

/** Settings that can differ between builds. URLs include the scheme, but have no slash at the end. */
export const buildTimeConfig = {
  apiBaseUrl,
  /** Website of the service, with legal pages, the password reset and static files. */
  webHost: env['VITE_WEB_HOST'] ?? serviceOrigin,
  fontHost: env['VITE_FONT_HOST'] ?? serviceOrigin,
  /** Website of the desktop music editor. */
  editorSite: env['VITE_EDITOR_SITE'] ?? appOrigin,
  /** Prefixes of links that open the app. Only the attribution service knows where an attribution link leads. */
  attributionLinks: `https://${env['VITE_ATTRIBUTION_HOST'] ?? 'link.vellora.example'}`,
  deepLinks: `https://${env['VITE_DEEP_LINK_HOST'] ?? 'open.vellora.example'}`,
  webLinks: `https://www.${env['VITE_WEB_DOMAIN'] ?? 'vellora.example'}`,
  supportEmail: env['VITE_SUPPORT_EMAIL'] ?? 'support@vellora.example',
  appStoreId: env['VITE_APP_STORE_ID'] ?? '',
  googlePlayId: env['VITE_GOOGLE_PLAY_ID'] ?? device.bundleId,
  crashReportDsn: env['VITE_CRASH_REPORT_DSN'] ?? '',
  attributionKey: env['VITE_ATTRIBUTION_KEY'] ?? '',
  /** Size in bytes of the soundfont that users can download, unpacked and as an archive. */
  soundfontSize: env['VITE_SOUNDFONT_SIZE'] ?? '215614036',
  soundfontArchiveSize: env['VITE_SOUNDFONT_ARCHIVE_SIZE'] ?? '167062818',
};
