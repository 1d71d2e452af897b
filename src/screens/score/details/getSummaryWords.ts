import { translate } from '@/locale';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { legacyUtils } from '@/records/legacyUtils';
import { formatRating, formatInstruments } from '@/records/scoreTitles';

const { formatNumber } = legacyUtils;

/** Returns the main facts about a score as single words, so that the row can wrap after each of them. */
export function getSummaryWords({ rating, hits, instrumentations, instruments, isOrigin }: Partial<ScoreRecord>) {
  const facts = [
    formatRating(rating),
    hits
      ? translate('score_details_sheet.views_number', { number: formatNumber(hits) })
      : translate('score_details_sheet.no_views'),
    formatInstruments(instrumentations),
    formatInstruments(instruments),
    isOrigin ? 'Original' : '',
  ];
  return facts.filter(Boolean).flatMap((fact, index) => [...(index ? ['·'] : []), ...fact.split(' ')]);
}
