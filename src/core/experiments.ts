import { createStorage } from '@platform';
import { createExtendedStoreChunk, createSelector, useValues } from '@/store';
import { convertABData, type Experiment, type ExperimentsReply } from './convertABData';

interface Session {
  id: string;
  /** Time in seconds after which the session must be extended, or 0 if there is no session yet. */
  expireDuration: number;
}

export const abStorage = createStorage('ab');

/** Returns the installation's id, which the service has assigned. It stays the same when another user signs in. */
export const getUnifiedId = () => abStorage.get('unifiedId', '') || undefined;

export const abStoreChunk = createExtendedStoreChunk('ab')({
  owner: {
    experimentIndex: 'device',
    experiments: 'device',
    experimentsLoaded: 'device',
    session: 'device',
    unifiedId: 'device',
    isUnifiedIdLoading: 'device',
    tourQuizBasedFeedVariation: 'user',
  },
  initialState: {
    /** Index of the experiment that is selected in the debug menu. */
    experimentIndex: 0,
    experiments: [] as Experiment[],
    experimentsLoaded: false,
    session: { expireDuration: 0, id: '' },
    unifiedId: null as string | null,
    isUnifiedIdLoading: true,
    tourQuizBasedFeedVariation: null as number | null,
  },
  persist: ['experiments', 'session', 'unifiedId', 'tourQuizBasedFeedVariation'],
  actions: {
    setABData: (reply: ExperimentsReply, { experiments }) => ({
      experiments: convertABData(reply, experiments),
      session: { expireDuration: reply.session.expire_duration, id: reply.session.id },
    }),
    setSession: ({ session }: { session: Session }) => ({ session }),
    setUnifiedId: ({ unifiedId }: { unifiedId: string }) => ({ unifiedId }),
    setVariation: (variation: number, { experiments, experimentIndex }) => ({
      experiments: experiments.map((experiment, index) =>
        index === experimentIndex ? { ...experiment, variation } : experiment,
      ),
    }),
  },
});

/** Returns the variation of each experiment as JSON, as request headers contain it: '{"5236":1}'. */
export const getExperimentsIds = createSelector([abStoreChunk.props.getExperiments], (experiments) =>
  JSON.stringify(Object.fromEntries(experiments.map(({ id, variation }) => [id, variation]))),
);

/** Id of an experiment with small design changes on many screens. */
export const designExperimentId = 2516;

/** Returns the variant that the user gets in an experiment, or the first one if they aren't part of it. */
export function useCheckingExperiment<Variant>(experimentId: number, variants: readonly Variant[]) {
  const [experiments] = useValues([abStoreChunk.props.getExperiments]);
  const variation = experiments.find(({ id }) => id === experimentId)?.variation ?? 1;
  return (variants[variation - 1] ?? variants[0]) as Variant;
}

export const generateVariations = <Variant>(control: Variant, otherVariants: readonly Variant[]) => [
  control,
  ...otherVariants,
];
