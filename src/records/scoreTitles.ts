import { translate, type TranslationKey } from '@/locale';
import { transposeDefaultValues } from './keySignatures';
import { legacyUtils } from './legacyUtils';

/** Returns the translation of a key that is built at runtime, or undefined if there is none. */
function findTranslation(key: string) {
  const translation = translate(key as TranslationKey);
  return translation.startsWith('[missing') ? undefined : translation;
}

/** Converts the code of an instrument without a translation: "strings.violin.solo" becomes "Violin (Solo)". */
const readInstrumentCode = (code: string) =>
  code
    .replace(/^((?:[^.]*\.){2,})([^()]+)$/, '$1($2)')
    .replace(/^[^.]*\./, '')
    .replace(/[._]/g, ' ')
    .replace(/(^|[^\p{L}\p{N}_])[a-z]/gu, (start) => start.toUpperCase());

export function getInstrumentTitle(instrument: unknown) {
  const hasName = typeof instrument === 'object' && instrument !== null && 'name' in instrument;
  const name = hasName ? instrument.name : instrument;
  if (typeof name !== 'string') return '';
  return findTranslation(`instrument.${name.replace(/[. ]/g, '_')}`) ?? readInstrumentCode(name);
}

export const formatInstruments = (instruments: unknown[] = []) =>
  instruments.map(getInstrumentTitle).filter(Boolean).join(', ');

/** Returns "-" for a score that hasn't been rated. Its rating is missing or 0. */
export const formatRating = (rating?: number | null) => (rating && legacyUtils.toNumber(rating)) || '-';

export function getLicenseTitle(code: unknown) {
  if (typeof code !== 'string') return '';
  return findTranslation(`license.${code.replace(/\W/g, '_')}`) ?? code.replace(/\W/g, ' ').toUpperCase();
}

export const getPrivacyTitle = (privacy: unknown) => translate(privacy === 0 ? 'privacy.public' : 'privacy.private');

export function getKeySignatureTitle(key: number | string | null | undefined) {
  const title = transposeDefaultValues.find((row) => row.key === key)?.value ?? String(key ?? '');
  return title.charAt(0).toUpperCase() + title.slice(1);
}
