import type { DeviceText } from '@platform';
import type { en } from './en';

/** Key of a text. The English catalogue has all of them. */
export type TranslationKey = keyof typeof en;

/** Translations of the app's texts and of the phone's own texts. */
export type TranslationCatalogue = Partial<Record<TranslationKey | DeviceText, string>>;
