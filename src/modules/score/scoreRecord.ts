import type { VLScore } from '@/records/VLScore';

/** Score from the service, from the songbook or from a file. Only its id is always known. */
export interface ScoreRecord extends Partial<Omit<VLScore, 'id'>> {
  id: number;
  /** Whether the score was opened from a file on the device. The service doesn't know such scores. */
  isDeviceFile?: boolean;
  /** Record or metadata from which a songbook entry was created. */
  source?: object;
}

/** Adds the fields that a songbook entry lacks from its `source`, which can itself be an entry with a `source`. */
export function mergeWithSource(entry: ScoreRecord): ScoreRecord {
  const source = entry.source as ScoreRecord | undefined;
  return source && source.id === entry.id ? { ...mergeWithSource(source), ...entry } : entry;
}

/** Also checks the `source` of a songbook entry, since the entry itself may lack the flag. */
export function isDeviceFile(score?: Partial<ScoreRecord>): boolean {
  return !!score && (!!score.isDeviceFile || isDeviceFile(score.source));
}

/** Returns the duration in seconds, or 0 if the record has none. */
export function getDuration({ duration = '' }: ScoreRecord) {
  const [minutes, seconds] = duration.split(':').map(Number);
  return minutes! * 60 + seconds! || 0;
}
