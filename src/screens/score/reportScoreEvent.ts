import { getScoreMetaEvent } from '@/modules/score/scoreEvents';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { reportEvent } from '@/reporting';
import { getStoreValue } from '@/store';

/** Reports an event with the parameters of the open score. */
export const reportScoreEvent = (title: string, extra?: Record<string, unknown>) =>
  reportEvent(title, getScoreMetaEvent(getStoreValue(scoreStoreChunk.props.getCurrentScore), undefined, extra));
