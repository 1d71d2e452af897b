/*
 * Supplies the hub screens with the list to show, the way to open a hub and the event for showing
 * hubs. The list and the sign-in state come from the store, so a change of either updates the
 * result.
 */
import { getHubsList } from '@/legacy/commonScores';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { HUB_FOR_YOU_ID, HUB_POPULAR_ID, type HubListItem, isHubSelectedForYou } from '@/records/hubs';
import { reportEvent } from '@/reporting';
import { getStoreValue, useActions, useValues } from '@/store';

export const getTourInstrument = () => getStoreValue(quizStoreChunk.props.getQuizAnswersNames)[0] ?? null;

export const reportHubsShown = () => reportEvent('Personal Hub: show', { tourInstrument: getTourInstrument() });

/** Returns the hubs and a function to open one. Leaves out the hub whose scores the Browse tab lists anyway. */
export function useHubs(limit?: number) {
  const [allHubs, isAuthorized] = useValues([getHubsList, getIsAuthorized]);
  const actions = useActions({ setScreen: navigationThunks.setScreen });
  const { navigate } = useAppNavigation();

  function openHub({ id, title }: HubListItem) {
    function navigateToHub() {
      void actions.setScreen(Screen.hubMain);
      navigate(Screen.hubMain, { hubId: id, title });
    }
    // This hub needs an account, so the navigation is passed on as a callback for
    // `runWhenSignedIn`. Other hubs open at once.
    if (isHubSelectedForYou(id)) runWhenSignedIn(navigateToHub);
    else navigateToHub();
  }

  const excludedId = isAuthorized ? HUB_FOR_YOU_ID : HUB_POPULAR_ID;
  // The limit is applied before the exclusion. With a limit of 7, the result has six hubs if the
  // excluded one is among the first seven, and seven otherwise.
  return { hubs: allHubs.slice(0, limit).filter(({ id }) => id !== excludedId), openHub };
}
