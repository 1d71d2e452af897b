import { translate } from '@/locale';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { legacyUtils } from '@/records/legacyUtils';
import { getRatingTitle, formatInstruments } from '@/records/scoreTitles';

const { formatNumber } = legacyUtils;

/** The score in a few words, one by one, so that a line breaks only between them. */
export function getSummaryWords({ rating, hits, instrumentations, instruments, isOrigin }: Partial<ScoreRecord>) {
  const items = [
    getRatingTitle(rating),
    hits
      ? translate('score_details_sheet.views_number', { number: formatNumber(hits) })
      : translate('score_details_sheet.no_views'),
    formatInstruments(instrumentations),
    formatInstruments(instruments),
    isOrigin ? 'Original' : '',
  ];
  return items.filter(Boolean).flatMap((item, index) => [...(index ? ['·'] : []), ...item.split(' ')]);
}
