import type { VLScore } from '@/records/VLScore';

/** Score from the service, from the songbook or from a file. Only its id is always known. */
export interface ScoreRecord extends Partial<Omit<VLScore, 'id'>> {
  id: number;
  /** Whether the score was opened from a file on the device. The service doesn't know such scores. */
  isDeviceFile?: boolean;
  /** Record or metadata from which a songbook entry was created. */
  source?: object;
}

/**
 * Returns the complete record of a songbook entry: its own fields, and the others of its `source`. Entries of earlier
 * versions can have a `source` that is an entry itself.
 */
export function mergeWithSource(entry: ScoreRecord): ScoreRecord {
  const { source, ...ownFields } = entry;
  const record = source as ScoreRecord | undefined;
  return record && record.id === entry.id ? { ...mergeWithSource(record), ...ownFields } : entry;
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
