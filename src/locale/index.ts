export { getAvailableLocale, getCurrentLocale, getCurrentLocaleCode } from './availableLocale';
export type { TranslationKey } from './catalogues/types';
export { formatDate } from './formatDate';
export { startLocaleExperiment, translationExperimentId } from './localeExperiment';
export { localeStoreChunk } from './localeStoreChunk';
export { localizeNumber } from './localizeNumber';
export { lowercaseNouns, strings, translate, translateLowercase, type TranslateOptions } from './translate';
