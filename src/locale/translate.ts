import { getAvailableLocale } from './availableLocale';
import { loadedTranslations } from './catalogues';
import { en } from './catalogues/en';
import type { TranslationKey } from './catalogues/types';

export interface TranslateOptions {
  /** Id of the catalogue to use instead of the device's. Only `'en'` is always loaded. */
  locale?: string;
  /** Whether to capitalize the first letter. */
  capitalize?: boolean;
  /** Values for placeholders in the text, such as "%{name}". */
  [placeholder: string]: string | number | boolean | null | undefined;
}

/** Falls back to English. Returns "[missing …" for an unknown key, which can happen if the key is built from data. */
export function translate(key: TranslationKey, options: TranslateOptions = {}): string {
  const locale = options.locale ?? getAvailableLocale();
  const template = loadedTranslations[locale]?.[key] ?? en[key] ?? `[missing "${locale}.${key}" translation]`;
  const text = template.replaceAll(/%\{(\w+)\}/g, (placeholder, name: string) => String(options[name] ?? placeholder));
  return options.capitalize ? text.charAt(0).toUpperCase() + text.slice(1) : text;
}

/** Writes nouns in lower case for use within a sentence, except in German. */
export const lowercaseNouns = (text: string) => (getAvailableLocale() === 'de' ? text : text.toLocaleLowerCase());
export const translateLowercase = (key: TranslationKey) => lowercaseNouns(translate(key));

export const strings = (key: TranslationKey, locale?: string, options?: TranslateOptions) =>
  translate(key, { ...(locale && { locale }), ...options });
