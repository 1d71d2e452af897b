import { translate } from '@/locale';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { legacyUtils } from '@/records/legacyUtils';

export interface ScoreSection {
  title: string;
  /** Where the scores come from. */
  context: `library.${'favorites' | 'my' | 'songbook' | 'common'}`;
  data: ScoreRecord[];
}

interface Input {
  searchText: string;
  favScores?: ScoreRecord[];
  myScores?: ScoreRecord[];
  songBookScores?: ScoreRecord[];
  /** Results of the catalogue's search. They aren't searched again. */
  commonScores?: ScoreRecord[];
}

/**
 * Searches the user's lists by title. Returns the sections with matches. If `context` is given, returns only its
 * section, even if it's empty.
 */
export function searchLibrary(input: Input, context?: 'favorites' | 'songbook'): ScoreSection[] {
  const createSection = (source: 'favorites' | 'my' | 'songbook', scores?: ScoreRecord[]): ScoreSection => ({
    title: translate(`new_search.sources.${source}`),
    context: `library.${source}`,
    data: legacyUtils.searchScores(scores, input.searchText),
  });
  const sections: ScoreSection[] = [
    createSection('favorites', input.favScores),
    createSection('my', input.myScores),
    createSection('songbook', input.songBookScores),
    { title: translate('new_search.sources.everywhere'), context: 'library.common', data: input.commonScores ?? [] },
  ];
  return sections.filter((section) => (context ? section.context === `library.${context}` : section.data.length));
}
