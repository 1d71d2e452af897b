import type { DeviceText } from '@platform';
import type { en } from './en';

/** English holds every key that the code names. */
export type TranslationKey = keyof typeof en;

/** A language: the app's texts, and what the phone itself says beside them. */
export type TranslationCatalogue = Partial<Record<TranslationKey | DeviceText, string>>;
