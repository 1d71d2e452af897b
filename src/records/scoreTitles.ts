import { translate, type TranslationKey } from '@/locale';
import { transposeDefaultValues } from './keySignatures';
import { legacyUtils } from './legacyUtils';

/** The catalogue's text for a key built from data; none when no catalogue holds that key. */
function findText(key: string) {
  const text = translate(key as TranslationKey);
  return text.startsWith('[missing') ? undefined : text;
}

/** "strings.violin.solo" reads "Violin (Solo)": the family goes, what follows the instrument stands in parentheses. */
const readInstrumentCode = (code: string) =>
  code
    .replace(/^((?:[^.]*\.){2,})([^()]+)$/, '$1($2)')
    .replace(/^[^.]*\./, '')
    .replace(/[._]/g, ' ')
    .replace(/(^|[^\p{L}\p{N}_])[a-z]/gu, (start) => start.toUpperCase());

export function getInstrumentTitle(instrument: unknown) {
  const isNamed = typeof instrument === 'object' && instrument !== null && 'name' in instrument;
  const name = isNamed ? instrument.name : instrument;
  if (typeof name !== 'string') return '';
  return findText(`instrument.${name.replace(/[. ]/g, '_')}`) ?? readInstrumentCode(name);
}

export const formatInstruments = (instruments: unknown[] = []) =>
  instruments.map(getInstrumentTitle).filter(Boolean).join(', ');

/** A score that nobody has rated has no rating, or 0. */
export const getRatingTitle = (rating?: number | null) => (rating && legacyUtils.toNumber(rating)) || '-';

export function getLicenseTitle(code: unknown) {
  if (typeof code !== 'string') return '';
  return findText(`license.${code.replace(/\W/g, '_')}`) ?? code.replace(/\W/g, ' ').toUpperCase();
}

export const getPrivacyTitle = (privacy: unknown) => translate(privacy === 0 ? 'privacy.public' : 'privacy.private');

export function getKeySignatureTitle(key: number | string | null | undefined) {
  const title = transposeDefaultValues.find((row) => row.key === key)?.value ?? String(key ?? '');
  return title.charAt(0).toUpperCase() + title.slice(1);
}
