import { useEffect, useEffectEvent, useState } from 'react';
import { getFileExtension } from '@/core';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { getLocalFileUrl, openScore } from '@/modules/score/scoreThunks';
import { store } from '@/store';

export interface ViewerSource {
  /** Path of the score's file on the device. */
  uri: string;
  type: 'interactive' | 'pdf';
}

async function fetchSource(score: ScoreRecord): Promise<ViewerSource | undefined> {
  await store.dispatch(openScore(score));
  const uri = await getLocalFileUrl(score);
  // Use the file's extension. If a link has opened the score, its record may only have an id.
  return uri ? { uri, type: getFileExtension(uri) === 'pdf' ? 'pdf' : 'interactive' } : undefined;
}

/** Loads the score. Returns its file, or undefined as long as it isn't on the device. */
export function useFetchScore(score: ScoreRecord) {
  const [source, setSource] = useState<ViewerSource>();
  const loadSource = useEffectEvent(() => fetchSource(score));
  useEffect(() => void loadSource().then(setSource), []);
  return source;
}
