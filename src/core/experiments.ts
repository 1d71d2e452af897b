import { createStorage } from '@platform';
import { createExtendedStoreChunk, createSelector, useValues } from '@/store';
import { convertABData, type Experiment, type ExperimentsReply } from './convertABData';

interface Session {
  id: string;
  /** Seconds until it has to be renewed, 0 while there is none. */
  expireDuration: number;
}

export const abStorage = createStorage('ab');

/** The id that the service gave this installation. It stays, whoever is signed in. */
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
    /** The experiment that the engineer's menu shows. */
    experimentIndex: 0,
    experiments: [] as Experiment[],
    experimentsLoaded: false,
    session: { expireDuration: 0, id: '' } as Session,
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

/** The variations by experiment id, as headers and events carry them: '{"5236":1}'. */
export const getExperimentsIds = createSelector([abStoreChunk.props.getExperiments], (experiments) =>
  JSON.stringify(Object.fromEntries(experiments.map(({ id, variation }) => [id, variation]))),
);

/** Tries small changes in the looks of many screens. */
export const designExperimentId = 2516;

/** The variant of the user's variation, the first one when there is none. */
export function useCheckingExperiment<Variant>(experimentId: number, variants: readonly Variant[]) {
  const [experiments] = useValues([abStoreChunk.props.getExperiments]);
  const variation = experiments.find(({ id }) => id === experimentId)?.variation ?? 1;
  return (variants[variation - 1] ?? variants[0]) as Variant;
}

export const generateVariations = <Variant>(control: Variant, others: readonly Variant[]) => [control, ...others];
