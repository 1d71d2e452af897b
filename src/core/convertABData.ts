import { platform } from './platform';

export interface Experiment {
  id: number;
  name: string;
  /** Number of the user's variation. Number 1 is the control group. */
  variation: number;
  variationsCount?: number;
  /** The experiment's file for phones or for tablets, depending on this device. */
  file: string | null;
}

/** Values by experiment id. The service sends an empty list if there are none. */
type ById<Value> = Record<string, Value> | [];

/** The device's experiments, as the service returns them. */
export interface ExperimentsReply {
  unified_id?: string;
  experiments?: ById<number>;
  experiments_names?: ById<string>;
  experiments_variations_count: ById<number>;
  experiments_files: ById<{ file_phone?: string; file_tablet?: string }>;
  /** Variations of experiments that have ended. They still decide what the user sees. */
  closed_experiments: ById<number>;
  session: { id: string; expire_duration: number };
  override_bundle?: boolean;
  override_cache?: boolean;
}

const getById = <Value>(table: ById<Value>, id: string) => (Array.isArray(table) ? undefined : table[id]);

/**
 * Returns the experiments of a reply. Running ones keep their stored variation, unless the reply has a file for them or
 * overrides all stored variations.
 */
export function convertABData(reply: ExperimentsReply, storedExperiments: Experiment[]): Experiment[] {
  const closedExperiments = Object.entries(reply.closed_experiments).map(([id, variation]) => ({
    id: Number(id),
    name: id,
    variation,
    variationsCount: variation,
    file: null,
  }));

  const openExperiments = Object.entries(reply.experiments ?? []).map(([id, variation]): Experiment => {
    const counts = reply.experiments_variations_count;
    const newExperiment = {
      id: Number(id),
      name: getById(reply.experiments_names ?? [], id) || id,
      variation,
      variationsCount: Array.isArray(counts) ? 0 : counts[id],
      file: getById(reply.experiments_files, id)?.[platform.isTablet ? 'file_tablet' : 'file_phone'] || null,
    };
    const shouldOverride = reply.override_cache || newExperiment.file || reply.override_bundle;
    return (
      (!shouldOverride && storedExperiments.find((experiment) => experiment.id === newExperiment.id)) || newExperiment
    );
  });

  return [...openExperiments, ...closedExperiments];
}
