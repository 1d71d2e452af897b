import { useEffect, useEffectEvent, useState } from 'react';
import { getFileExtension } from '@/core';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { getLocalFileUrl, openScore } from '@/modules/score/scoreThunks';
import { type Thunk, useActions } from '@/store';

export interface ViewerSource {
  /** The score's file on the device. */
  uri: string;
  type: 'interactive' | 'pdf';
}

const fetchSource =
  (score: ScoreRecord): Thunk<Promise<ViewerSource | undefined>> =>
  async (dispatch) => {
    await dispatch(openScore(score));
    const uri = await getLocalFileUrl(score);
    // A record that comes by a link doesn't tell what kind of file the score has.
    return uri ? { uri, type: getFileExtension(uri) === 'pdf' ? 'pdf' : 'interactive' } : undefined;
  };

/** Opens the score; answers with its file as soon as that is on the device. Without one there is nothing to show. */
export function useFetchScore(score: ScoreRecord) {
  const [source, setSource] = useState<ViewerSource>();
  const actions = useActions({ fetchSource });
  const fetch = useEffectEvent(() => actions.fetchSource(score));
  useEffect(() => void fetch().then(setSource), []);
  return source;
}
