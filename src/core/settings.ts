import { appOrigin, device } from '@platform';

const build: Record<string, string | undefined> = import.meta.env;

const apiBaseUrl = build['VITE_API_BASE_URL'] ?? `${appOrigin}/v2`;
const serviceOrigin = new URL(apiBaseUrl, appOrigin).origin;

/** Addresses, keys and numbers that each build decides. Hosts come with their scheme and no slash at the end. */
export const buildConfig = {
  apiBaseUrl,
  /** The service's web site: legal pages, password reset, static files. */
  webHost: build['VITE_WEB_HOST'] ?? serviceOrigin,
  fontHost: build['VITE_FONT_HOST'] ?? serviceOrigin,
  /** Where the desktop music editor is presented. */
  editorSite: build['VITE_EDITOR_SITE'] ?? appOrigin,
  /** Their links open the app: those that attribution reads, and those that tell their target. */
  attributionLinks: `https://${build['VITE_ATTRIBUTION_HOST'] ?? 'link.vellora.example'}`,
  deepLinks: `https://${build['VITE_DEEP_LINK_HOST'] ?? 'open.vellora.example'}`,
  webLinks: `https://www.${build['VITE_WEB_DOMAIN'] ?? 'vellora.example'}`,
  supportEmail: build['VITE_SUPPORT_EMAIL'] ?? 'support@vellora.example',
  appStoreId: build['VITE_APP_STORE_ID'] ?? '',
  googlePlayId: build['VITE_GOOGLE_PLAY_ID'] ?? device.bundleId,
  crashReportDsn: build['VITE_CRASH_REPORT_DSN'] ?? '',
  attributionKey: build['VITE_ATTRIBUTION_KEY'] ?? '',
  /** The soundfont that can be downloaded, in bytes: unpacked and as an archive. */
  soundfontSize: build['VITE_SOUNDFONT_SIZE'] ?? '215614036',
  soundfontArchiveSize: build['VITE_SOUNDFONT_ARCHIVE_SIZE'] ?? '167062818',
};
