import { lowercaseNouns } from '@/locale';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { formatInstruments } from '@/records/scoreTitles';
import { layoutHelpers } from '@/ui';

/** Returns a text such as "3 parts: piano, violin, cello". */
export const getPartsString = ({ partsCount = 0, instruments }: ScoreRecord) =>
  [partsCount > 1 && `${partsCount} parts`, lowercaseNouns(formatInstruments(instruments))].filter(Boolean).join(': ');

/** Returns the text that follows the rating in a list. */
export function getDescriptionInstrumentsString(description: string, partsText: string) {
  const [trimmedDescription, trimmedParts] = [description.trim(), partsText.trim()];
  return ` · ${trimmedDescription ? `${trimmedDescription} ${trimmedParts}`.trim() : layoutHelpers.capitalizeFirstLetter(trimmedParts)}`;
}
