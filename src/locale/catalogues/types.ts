import type { en } from './en';

/** English holds every key that the code names. */
export type TranslationKey = keyof typeof en;

export type TranslationCatalogue = Partial<Record<TranslationKey, string>>;
