import { useMemo, useState } from 'react';
import type { VLScore } from '@/records/VLScore';

/** Manages the order of a set's scores in its editor: first those that the user has arranged, then the others. */
export function useScoreOrder(savedScores: VLScore[]) {
  /** Empty until the user moves a score. */
  const [orderedIds, setOrderedIds] = useState<number[]>([]);
  const scores = useMemo(() => {
    const scoreById = new Map(savedScores.map((score) => [score.id, score]));
    return [...new Set([...orderedIds, ...scoreById.keys()])].flatMap((id) => scoreById.get(id) ?? []);
  }, [savedScores, orderedIds]);
  const setScores = (newScores: VLScore[]) => setOrderedIds(newScores.map(({ id }) => id));
  return { scores, setScores, orderedIds };
}
