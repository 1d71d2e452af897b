import { createSelector } from '@/store';
import { abStoreChunk } from './experiments';

/** The variations by experiment id, as headers and events carry them: '{"5236":1}'. */
export const getExperimentsIds = createSelector([abStoreChunk.props.getExperiments], (experiments) =>
  JSON.stringify(Object.fromEntries(experiments.map(({ id, variation }) => [id, variation]))),
);
