/*
 * Turns a score into titled lines of text, in the order of the table. Lines without a value are
 * left out, so the caller gets only pairs that it can show.
 */
import { legacyUtils } from '@/legacy/legacyUtils';
import { getInstrumentTitle, getLicenseTitle, getPrivacyTitle } from '@/legacy/scoreTitles';
import type { VLScore } from '@/legacy/VLScore';
import { strings, type TranslationKey } from '@/locale';

/**
 * Changes the first letter only: "jazz fusion" becomes "Jazz fusion". An empty text stays empty.
 */
const capitalize = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** What is known of a score, line by line. */
export function getInfoLines(score: VLScore) {
  const lines: [TranslationKey, string | number | null | undefined | false][] = [
    ['score_action_sheet.created', !!score.dateCreated && legacyUtils.formatTimestamp(score.dateCreated)],
    ['score_action_sheet.pages', score.pagesCount],
    ['score_action_sheet.duration', score.duration],
    ['score_action_sheet.measures', score.measures],
    ['score_action_sheet.key_signature', score.keysig],
    ['score_action_sheet.ensemble', score.instrumentations.map(getInstrumentTitle).join(', ')],
    ['score_action_sheet.part_count', score.partsCount],
    ['score_action_sheet.part_names', score.instruments.map(({ name }) => name).join(', ')],
    ['score_action_sheet.genre', score.genres?.map(({ name }) => capitalize(name)).join(', ')],
    ['score_action_sheet.privacy', getPrivacyTitle(score.privacy)],
    ['score_action_sheet.license', getLicenseTitle(score.license)],
  ];
  // The filter drops every falsy value: a count of 0, the empty text of a joined empty list, a
  // missing genre list. It must run before `String`, which would turn `false` into the text
  // "false".
  return lines.filter(([, value]) => value).map(([title, value]) => ({ title: strings(title), value: String(value) }));
}
