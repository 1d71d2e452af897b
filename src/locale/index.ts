export { getAvailableLocale, getCurrentLocale, getCurrentLocaleCode } from './availableLocale';
export type { TranslationKey } from './catalogues/types';
export { formatDate } from './formatDate';
export { startLocaleExperiment } from './localeExperiment';
export { localeStoreChunk } from './localeStoreChunk';
export { localizeNumber } from './localizeNumber';
export { lowerNouns, strings, translate, translateNoun, type TranslateOptions } from './translate';
