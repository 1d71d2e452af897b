import { useState } from 'react';
import { useAppState } from '@/core';
import { App } from './App';

const unseen = ['background', 'unknown', 'inactive'];

/** A push may start the app while nobody looks: then nothing is built before the user opens it. */
export function HeadlessCheck() {
  const isSeen = !unseen.includes(useAppState());
  const [wasSeen, setWasSeen] = useState(isSeen);
  if (isSeen && !wasSeen) setWasSeen(true);
  return wasSeen && <App />;
}
