import { Localization } from '@platform';

const baseIds = [
  'af',
  'cs',
  'da',
  'de',
  'el',
  'en',
  'es',
  'fr',
  'id',
  'it',
  'ja',
  'ko',
  'nl',
  'pl',
  'pt',
  'ru',
  'sl',
  'tr',
  'zh_CN',
  'zh_TW',
];
/** Regional catalogues, enabled by an experiment. */
const regionalIds = ['es_419', 'pt_BR'];

let enabledIds = baseIds;

export const enableRegionalTranslations = () => void (enabledIds = [...baseIds, ...regionalIds]);

/** Returns the device's locale, such as "en-US". */
export const getCurrentLocale = (): string => Localization.locale;

/** Returns the device's language, such as "en". */
export const getCurrentLocaleCode = () => getCurrentLocale().split('-')[0]!;

/** Returns the catalogue id that equals the device's locale, or otherwise the first one that the locale starts with. */
function findCatalogue(ids: string[]) {
  const locale = getCurrentLocale().replaceAll(/\W/g, '_');
  return ids.find((id) => id === locale) ?? ids.find((id) => locale.startsWith(id));
}

/** Returns the id of the catalogue for the device, or the device's locale if there is no catalogue. */
export const getAvailableLocale = () => findCatalogue(enabledIds) ?? getCurrentLocale();

export const getAvailableRegionalLocale = () => findCatalogue(regionalIds);
