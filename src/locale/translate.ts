import { getAvailableLocale } from './availableLocale';
import { catalogues } from './catalogues';
import { en } from './catalogues/en';
import type { TranslationKey } from './catalogues/types';

export interface TranslateOptions {
  /** A catalogue's id, in place of the one for the device. */
  locale?: string;
  /** The first letter becomes a capital. */
  capitalize?: boolean;
  /** Values for "%{name}" in the text. */
  [placeholder: string]: string | number | boolean | null | undefined;
}

/** The text of a key, English where the catalogue lacks it. A key made from data may have none: "[missing …". */
export function translate(key: TranslationKey, options: TranslateOptions = {}): string {
  const locale = options.locale ?? getAvailableLocale();
  const template = catalogues[locale]?.[key] ?? en[key] ?? `[missing "${locale}.${key}" translation]`;
  const text = template.replaceAll(/%\{(\w+)\}/g, (placeholder, name: string) => String(options[name] ?? placeholder));
  return options.capitalize ? text.charAt(0).toUpperCase() + text.slice(1) : text;
}

/** Nouns for the middle of a line, where German ones keep their capital. */
export const lowercaseNouns = (text: string) => (getAvailableLocale() === 'de' ? text : text.toLocaleLowerCase());
export const translateNoun = (key: TranslationKey) => lowercaseNouns(translate(key));

export const strings = (key: TranslationKey, locale?: string, options?: TranslateOptions) =>
  translate(key, { ...(locale && { locale }), ...options });
