import { buildConfig } from '@/core';

const { attributionLinks, deepLinks, webLinks } = buildConfig;

/** Links whose target only attribution knows. */
export const SUPPORTED_LINKS = [attributionLinks, 'kivo-kv://'];

/** All links that the phone hands to the app. */
export const appPrefixes = [attributionLinks, deepLinks, 'velloraapp://', 'vellora://', 'kivo-kv://', webLinks];

const isWhole = (prefix: string, url: string) => prefix.endsWith('://') || /^([/?#]|$)/.test(url.slice(prefix.length));

/** What a link says behind its prefix; nothing when it has none of these. Of an address the whole host counts. */
export function getLinkPath(url: string, prefixes: string[]): string | undefined {
  const prefix = prefixes.find((candidate) => url.startsWith(candidate) && isWhole(candidate, url));
  return prefix === undefined ? undefined : url.slice(prefix.length);
}
