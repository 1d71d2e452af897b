import type { VLScore } from '@/records/VLScore';

/** A score as its screen gets it: from the service, from the songbook or from a file. Only the id is sure. */
export interface ScoreRecord extends Partial<Omit<VLScore, 'id'>> {
  id: number;
  /** Opened from a file of the device: the service doesn't know it. */
  isDeviceFile?: boolean;
  /** What an entry of the songbook was built from. */
  source?: object;
}

/** A songbook entry, which may be built from another, with all that the service told of the score when it was saved. */
export function mergeWithSource(entry: ScoreRecord): ScoreRecord {
  const source = entry.source as ScoreRecord | undefined;
  return source && source.id === entry.id ? { ...mergeWithSource(source), ...entry } : entry;
}

/** The mark stays inside what a songbook entry was built from. */
export function isDeviceFile(score?: Partial<ScoreRecord>): boolean {
  return !!score && (!!score.isDeviceFile || isDeviceFile(score.source));
}

/** In seconds, 0 when the record tells none. */
export function getDuration({ duration = '' }: ScoreRecord) {
  const [minutes, seconds] = duration.split(':').map(Number);
  return minutes! * 60 + seconds! || 0;
}
