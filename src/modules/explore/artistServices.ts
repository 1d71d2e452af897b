import { apiEndpoints, baseResponseWithoutBody, readReply } from '@/api';
import type { CatalogueInfo } from '@/legacy/commonScores';
import { performSearch } from './performSearch';

const subjects = {
  artist: { endpoint: apiEndpoints.artistInfoEndpoint, idKey: 'artist_id' },
  composition: { endpoint: apiEndpoints.compositionInfoEndpoint, idKey: 'song_id' },
};
export type Subject = keyof typeof subjects;

/** A link brings it as a text, or not at all. */
export type SubjectId = number | string | undefined;

/** Nothing when it fails. */
export const requestSubjectInfo = (subject: Subject, id: SubjectId) =>
  baseResponseWithoutBody(subjects[subject].endpoint, { id })
    .then((response) => readReply<CatalogueInfo>(response, ['name']))
    .catch(() => undefined);

/** Nothing without an id: the search would answer with the whole catalogue. */
export const requestSubjectScores = async (subject: Subject, id: SubjectId, page: number) =>
  id === undefined ? undefined : performSearch({ [subjects[subject].idKey]: id, page });
