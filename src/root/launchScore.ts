/**
 * Most people discover the app through a link to a score. To show its notes sooner, this loads the engine, the screen's
 * code and the score's file while the app is still starting.
 */

import { findWaitingBuild } from '@platform';
import { getStateFromLink, Linking } from '@/modules/links/linking';
import { Screen } from '@/modules/navigation/screenNames';

/** Returns the score of the link that launched the app, if any. It only has the fields that the link contains. */
async function getLaunchScore() {
  const navigatorRoute = getStateFromLink(await Linking.getInitialURL())?.routes.at(-1);
  const screenRoute = navigatorRoute?.state?.routes.at(-1);
  return screenRoute?.name === Screen.score ? (screenRoute.params as { score: { id: number } }).score : undefined;
}

/** Loads the engine and the score screen's code if a link to a score launched the app. */
export async function preloadScoreScreen() {
  // In Chromium, a newer build can't take over while the page is loading files.
  if (!(await getLaunchScore()) || (await findWaitingBuild())) return;
  // Start the engine first. It takes longest, and runs in the background while the screen's code keeps the page busy.
  const { warmUpNotation } = await import('./startNotes');
  warmUpNotation();
  await import('@/screens/score/ScoreScreenContainer');
}

let isFetched = false;

/** Loads the score of the link that launched the app, but not again when the app remounts. Needs the API client. */
export async function fetchLaunchScore() {
  if (isFetched) return;
  isFetched = true;
  const score = await getLaunchScore();
  if (score) (await import('@/modules/score/scoreLoading')).prefetchScore(score.id);
}
