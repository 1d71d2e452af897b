import { appOrigin, device } from '@platform';

const build: Record<string, string | undefined> = import.meta.env;

const apiBaseUrl = build['VITE_API_BASE_URL'] ?? `${appOrigin}/v2`;
const serviceOrigin = new URL(apiBaseUrl, appOrigin).origin;

/** Settings that can differ between builds. URLs include the scheme, but have no slash at the end. */
export const buildTimeConfig = {
  apiBaseUrl,
  /** Website of the service, with legal pages, the password reset and static files. */
  webHost: build['VITE_WEB_HOST'] ?? serviceOrigin,
  fontHost: build['VITE_FONT_HOST'] ?? serviceOrigin,
  /** Website of the desktop music editor. */
  editorSite: build['VITE_EDITOR_SITE'] ?? appOrigin,
  /** Prefixes of links that open the app. Only the attribution service knows where an attribution link leads. */
  attributionLinks: `https://${build['VITE_ATTRIBUTION_HOST'] ?? 'link.vellora.example'}`,
  deepLinks: `https://${build['VITE_DEEP_LINK_HOST'] ?? 'open.vellora.example'}`,
  webLinks: `https://www.${build['VITE_WEB_DOMAIN'] ?? 'vellora.example'}`,
  supportEmail: build['VITE_SUPPORT_EMAIL'] ?? 'support@vellora.example',
  appStoreId: build['VITE_APP_STORE_ID'] ?? '',
  googlePlayId: build['VITE_GOOGLE_PLAY_ID'] ?? device.bundleId,
  crashReportDsn: build['VITE_CRASH_REPORT_DSN'] ?? '',
  attributionKey: build['VITE_ATTRIBUTION_KEY'] ?? '',
  /** Size in bytes of the soundfont that users can download, unpacked and as an archive. */
  soundfontSize: build['VITE_SOUNDFONT_SIZE'] ?? '215614036',
  soundfontArchiveSize: build['VITE_SOUNDFONT_ARCHIVE_SIZE'] ?? '167062818',
};
