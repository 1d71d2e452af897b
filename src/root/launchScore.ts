/**
 * Most people meet the app through a link to a score. While the app still starts, all that the first notes need comes side
 * by side: the engine, the screen's code, and the score's file.
 */

import { getStateFromLink, Linking } from '@/modules/links/linking';
import { Screen } from '@/modules/navigation/screenNames';

/** The score that the app was launched to, as far as its address tells. */
async function getLaunchScore() {
  const app = getStateFromLink(await Linking.getInitialURL())?.routes.at(-1);
  const screen = app?.state?.routes.at(-1);
  return screen?.name === Screen.score ? (screen.params as { score: { id: number } }).score : undefined;
}

const loadOpening = () => import('./openingScore');

/** As soon as the address is known. */
export async function prepareLaunchScore() {
  if (!(await getLaunchScore())) return;
  // The engine takes longest, and works beside the page: the screen's code, which keeps the page busy, comes behind it.
  const { warmUpNotation: startNotes } = await import('./startNotes');
  startNotes();
  await loadOpening();
}

let isFetched = false;

/** As soon as the service can be asked, and not again when the app starts anew for the next user. */
export async function fetchLaunchScore() {
  if (isFetched) return;
  isFetched = true;
  const score = await getLaunchScore();
  if (score) (await loadOpening()).prefetchScore(score.id);
}
