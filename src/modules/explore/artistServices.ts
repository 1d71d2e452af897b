import { apiEndpoints, legacyApi } from '@/api';
import type { CatalogueInfo } from '@/legacy/commonScores';
import { performSearch } from './performSearch';

const subjects = {
  artist: { endpoint: apiEndpoints.artistInfoEndpoint, idKey: 'artist_id' },
  composition: { endpoint: apiEndpoints.compositionInfoEndpoint, idKey: 'song_id' },
};
export type Subject = keyof typeof subjects;

/** Id of an artist or a composition. Links pass it as text, or not at all. */
export type SubjectId = number | string | undefined;

export const requestArtistOrSongInfo = (subject: Subject, id: SubjectId) =>
  legacyApi.get<CatalogueInfo>({ url: subjects[subject].endpoint, params: { id }, needs: ['name'] });

export async function requestArtistOrSongScores(subject: Subject, id: SubjectId, page: number) {
  // Without an id, the search would return the whole catalogue.
  if (id === undefined) throw new Error(`No ${subject} to ask for`);
  return performSearch({ [subjects[subject].idKey]: id, page });
}
