import { useState } from 'react';
import { useAppState } from '@/core';
import { App } from './App';

const hiddenStates = ['background', 'unknown', 'inactive'];

/** Renders nothing until the user opens the app, because a push message can start it in the background. */
export function HeadlessCheck() {
  const isVisible = !hiddenStates.includes(useAppState());
  const [hasBeenVisible, setHasBeenVisible] = useState(isVisible);
  if (isVisible && !hasBeenVisible) setHasBeenVisible(true);
  return hasBeenVisible && <App />;
}
