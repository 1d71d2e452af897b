import { Localization } from '@platform';

const base = [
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
/** Regions with a catalogue of their own, for the users of an experiment. */
const regional = ['es_419', 'pt_BR'];

let ids = base;

export const enableRegionalCatalogues = () => void (ids = [...base, ...regional]);

/** The device's locale: "en-US". */
export const getCurrentLocale = (): string => Localization.locale;

/** Its language: "en". */
export const getCurrentLocaleCode = () => getCurrentLocale().split('-')[0]!;

/** The catalogue for a locale: its very own, else the first whose id the locale begins with. */
function findCatalogue(ids: string[]) {
  const locale = getCurrentLocale().replaceAll(/\W/g, '_');
  return ids.find((id) => id === locale) ?? ids.find((id) => locale.startsWith(id));
}

/** The catalogue in force, or the device's locale when there is none for it. */
export const getAvailableLocale = () => findCatalogue(ids) ?? getCurrentLocale();

export const getRegionalCatalogueId = () => findCatalogue(regional);
