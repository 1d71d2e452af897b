import { translate } from '@/locale';
import type { RazonaMetaData } from '../rzn';
import { mergeWithSource, type ScoreRecord } from '../scoreRecord';

/** Songbook entry of a saved score. Has everything that the list and the score screen need offline. */
export interface VLOfflineScore extends ScoreRecord {
  offline: 'offline';
  isOffline: true;
  title: string;
  source: object;
  /** In ms, unlike in the service's records, which have seconds. */
  dateUpdated: number;
  lastTouchedAt: number;
}

type Options = Pick<ScoreRecord, 'subtitle' | 'previewImageUrl' | 'idAnalytics' | 'isOfficial' | 'isPdf' | 'authorId'>;

interface OfflineScoreParams {
  id: number;
  title?: string;
  source: object;
  options: Options;
}

export function createVLOfflineScore({ id, title, source, options }: OfflineScoreParams): VLOfflineScore {
  const { subtitle, previewImageUrl, idAnalytics, isOfficial, isPdf, authorId } = options;
  const now = Date.now();
  return {
    offline: 'offline',
    isOffline: true,
    id,
    title: title || String(id),
    source,
    subtitle,
    previewImageUrl,
    dateUpdated: now,
    lastTouchedAt: now,
    idAnalytics,
    isOfficial,
    isPdf,
    authorId,
  };
}

export function createOfflineScoreModel(score: ScoreRecord) {
  // `score` can already be an entry. Don't store its record twice.
  const record = mergeWithSource(score);
  return createVLOfflineScore({ id: record.id, title: record.title, source: record, options: record });
}

const describeParts = (name: string | undefined, count: number) =>
  `${name ?? ''} • ${count} ${translate('filter_screen.parts')}`;

function getSubtitle({ name, parts, partsCount, composer, arranger, title, fileName }: RazonaMetaData) {
  if (parts?.length) return describeParts(name, parts.length);
  if (!partsCount || typeof partsCount !== 'number') return name ?? '';
  return describeParts(composer || arranger || title || fileName, partsCount);
}

/** Creates a songbook entry for a score without a record. Uses the engine's metadata, if there is any, and the id. */
export function fromRazonaMetaData(id: number, meta: RazonaMetaData = {}) {
  const { title, fileName, name, previewImageUrl, idAnalytics } = meta;
  return createVLOfflineScore({
    id,
    title: title || fileName || name,
    source: meta,
    options: { subtitle: getSubtitle(meta), previewImageUrl, idAnalytics },
  });
}
