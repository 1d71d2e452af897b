import { useState } from 'react';
import { useAppState } from '@/core';
import { App } from './App';

const unseen = ['background', 'unknown', 'inactive'];

/** Renders nothing until the user opens the app, because a push message can start it in the background. */
export function HeadlessCheck() {
  const isSeen = !unseen.includes(useAppState());
  const [wasSeen, setWasSeen] = useState(isSeen);
  if (isSeen && !wasSeen) setWasSeen(true);
  return wasSeen && <App />;
}
