import { buildTimeConfig } from '@/core';

const { attributionLinks, deepLinks, webLinks } = buildTimeConfig;

/** Prefixes of links whose target only the attribution service knows. */
export const SUPPORTED_LINKS = [attributionLinks, 'kivo-kv://'];

/** Prefixes of all links that open the app. */
export const appLinkPrefixes = [attributionLinks, deepLinks, 'velloraapp://', 'vellora://', 'kivo-kv://', webLinks];

const isCompletePrefix = (prefix: string, url: string) =>
  prefix.endsWith('://') || /^([/?#]|$)/.test(url.slice(prefix.length));

/** Returns the part of a link after its prefix, or undefined if no prefix matches. A web host must match completely. */
export function getLinkPath(url: string, prefixes: string[]): string | undefined {
  const prefix = prefixes.find((candidate) => url.startsWith(candidate) && isCompletePrefix(candidate, url));
  return prefix === undefined ? undefined : url.slice(prefix.length);
}
