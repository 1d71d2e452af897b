import { localizeNumber } from '@/locale';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { layoutHelpers } from '@/ui';

export const getRatingTitle = ({ rating }: ScoreRecord) =>
  ` ${typeof rating === 'number' ? localizeNumber(rating, { precision: 1 }) : '-'}`;

/** "3 parts: piano, violin, cello" */
export const getPartsString = ({ partsCount = 0, instruments = [] }: ScoreRecord) =>
  [partsCount > 1 && `${partsCount} parts`, instruments.map(({ name }) => name).join(', ')]
    .filter(Boolean)
    .join(': ')
    .toLowerCase();

/** What follows the rating. */
export function getDescriptionInstrumentsString(description: string, parts: string) {
  const [about, instruments] = [description.trim(), parts.trim()];
  return ` · ${about ? `${about} ${instruments}`.trim() : layoutHelpers.capitalizeFirstLetter(instruments)}`;
}
