import { translate, type TranslationKey } from '@/locale';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { legacyUtils } from '@/records/legacyUtils';
import { getLicenseTitle, getPrivacyTitle, formatRating, formatInstruments } from '@/records/scoreTitles';
import { layoutHelpers } from '@/ui';

type Score = Partial<ScoreRecord> | null;
const placeholder = '-';

const { capitalizeFirstLetter } = layoutHelpers;

/** Returns the rating, the views and the creation date, each as a value and the text to show below it. */
export function getScoreStatRows(score: Score): [value: string, label: string][] {
  const date = score?.dateCreated ? new Date(score.dateCreated * 1000) : undefined;
  return [
    [formatRating(score?.rating), translate('sorting_type.rating')],
    [
      (score?.hits && legacyUtils.formatNumber(score.hits)) || translate('score_details_sheet.no_views'),
      translate('score.views'),
    ],
    [
      date?.toLocaleDateString('en-US', { month: 'short', day: 'numeric' }) ?? placeholder,
      String(date?.getFullYear() ?? placeholder),
    ],
  ];
}

export type Fact = [label: TranslationKey, value: string | number | null | undefined];

/** Returns facts about the music, such as its duration, key and instruments. */
export const getMusicFacts = (score: Score): Fact[] => [
  ['score_action_sheet.pages', score?.pagesCount],
  ['score_action_sheet.duration', score?.duration],
  ['score_action_sheet.measures', score?.measures],
  ['score_action_sheet.key_signature', score?.keysig],
  ['score_action_sheet.ensemble', score?.instrumentations && formatInstruments(score.instrumentations)],
  ['score_action_sheet.part_count', score?.partsCount],
  ['score_action_sheet.part_names', score?.instruments && formatInstruments(score.instruments)],
  [
    'score_action_sheet.genre',
    score?.genres?.flatMap(({ name }) => (name ? capitalizeFirstLetter(name) : [])).join(', ') || null,
  ],
];

/** Returns the rows below the stats: facts about the music, the privacy and the license. */
export function getScoreMetadataRows(score: Score): [label: TranslationKey, value: string][] {
  const { license, privacy } = score ?? {};
  const rows: Fact[] = [
    ...getMusicFacts(score),
    ['score_action_sheet.privacy', privacy == null ? null : getPrivacyTitle(privacy)],
    ['score_action_sheet.license', license == null ? null : getLicenseTitle(license)],
  ];
  return rows.map(([label, value]) => [label, String(value ?? placeholder)]);
}
