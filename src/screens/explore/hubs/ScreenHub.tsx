/*
 * Shows one hub's scores below a header card, both read from the store by hub id. `ScreenHub`
 * resolves the route's parameters, and `HubScoresList` starts the loading, draws the list and
 * connects its events. Info and scores are requested together, and what the store already holds
 * stays visible meanwhile. Following a hub updates the store, and the changed hub then flows back
 * into both the card and the event hook.
 */
import { useCallback, useEffect, useRef } from 'react';
import { useLoadStatus } from '@/api';
import { wait } from '@/core';
import { getHubInfo, getHubScores } from '@/legacy/commonScores';
import { useOnSignIn } from '@/modules/auth/useOnSignIn';
import { getHubEventContext, fetchHubInfo, fetchHubScores, updateHubSubscription } from '@/modules/explore/hubThunks';
import { reportResultClick } from '@/modules/explore/resultEvents';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { type HubInfo, isHubNewForYou } from '@/records/hubs';
import { emptyPagedList } from '@/records/pagedList';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { store, useActions, useValues } from '@/store';
import { LoadingError, ScreenLayoutWrapperElement } from '@/ui';
import { HubCard } from './HubCard';
import { HubNewForYouCard } from './HubNewForYouCard';

/** Lists the scores of a hub. If a link has opened the screen, the id is a string and the title is missing. */
export default function ScreenHub() {
  const params = useAppRoute<{ hubId: number | string; title: string }>();
  // Selectors and requests below expect a number, so "42" from a link becomes 42 here.
  const hubId = Number(params.hubId);
  const [hub] = useValues([(state) => getHubInfo(state, hubId)], [hubId]);
  useNavHeader(params.title ?? hub?.title);
  // The key remounts the list when the id changes. The load status and the hub remembered in
  // `useHubEvents` then start afresh instead of carrying over from the previous hub.
  return (
    <ScreenLayoutWrapperElement>
      <HubScoresList key={hubId} hubId={hubId} hub={hub} />
    </ScreenLayoutWrapperElement>
  );
}

function HubScoresList({ hubId, hub }: { hubId: number; hub: HubInfo | null }) {
  const [loadedScores] = useValues([(state) => getHubScores(state, hubId)]);
  const { updateSubscription, createSearchSession } = useActions({
    ...searchStoreChunk.actions,
    updateSubscription: updateHubSubscription,
  });
  const { isLoading, hasFailed, retry, loadMore } = useHubLoading(hubId);
  // Don't show the scores before the card above them. Otherwise, they would jump down.
  const { items: scores } = isLoading && !hub ? emptyPagedList : loadedScores;
  useEffect(() => void createSearchSession('browse'), [createSearchSession]);
  useHubEvents(hub);
  // Depends on the id alone because `openHubScore` reads the hub and its scores from the store at
  // the time of the press. The callback thus stays the same while more pages load.
  const openScore = useCallback((score: VLScore) => openHubScore(hubId, score), [hubId]);

  const card = hub && <HubCard hub={hub} onButtonPress={() => void updateSubscription(hubId, !hub.subscribed)} />;
  // The loading state shows only while there are no scores to display, so a reload doesn't cover
  // existing ones. `loadMore` is held back for an empty list, which keeps a next page from being
  // requested before the first.
  return (
    <SectionedScoreList
      testID="Hub score"
      scores={scores}
      isLoading={isLoading && !scores.length}
      onItemPress={openScore}
      loadMore={scores.length ? loadMore : undefined}
      listHeaderComponent={isHubNewForYou(hubId) ? <HubNewForYouCard /> : card}
      ListEmptyComponent={hasFailed ? <LoadingError onRetry={retry} /> : undefined}
    />
  );
}

function openHubScore(hubId: number, score: VLScore) {
  const hub = getHubInfo(store.getState(), hubId);
  const { items } = getHubScores(store.getState(), hubId);
  reportScoreClick(score);
  reportResultClick(score, items, getHubEventContext(hubId));
  NavigationService.navigate(Screen.score, { score });
  if (hub?.featured) reportEvent(AnalyticsEvents.BROWSE_OPEN_FEATURED_HUB_SCORE, { hub: hub.title });
}

/** Maximum time in ms that the scores wait for the card. */
const maxCardWait = 1000;

/** Reloads the hub on each visit. Meanwhile, the screen shows what an earlier visit has loaded. */
function useHubLoading(hubId: number) {
  const { loadInfo, loadScores } = useActions({ loadInfo: fetchHubInfo, loadScores: fetchHubScores });
  const { load, isLoading, hasFailed } = useLoadStatus(async () => {
    // Not awaited here, so that both requests run at the same time. If the scores take 400 ms and
    // the info 1500 ms, loading ends after 1000 ms and the card appears later. If the scores take
    // 1200 ms and the info 300 ms, it ends after 1200 ms.
    const cardPromise = Promise.race([loadInfo(hubId), wait(maxCardWait)]);
    const hasLoaded = await loadScores(hubId, false);
    await cardPromise;
    // The result of the scores request alone goes to `useLoadStatus`. The info's result is
    // dropped.
    return hasLoaded;
  });
  useEffect(load, [load]);
  // Whether the user follows the hub depends on the account, so the info is fetched again after
  // signing in. The scores aren't.
  useOnSignIn(() => void loadInfo(hubId));

  return { isLoading, hasFailed, retry: load, loadMore: () => void loadScores(hubId, true) };
}

/**
 * Derives events from changes of the stored hub. The first hub that isn't null reports the
 * opening. Later ones report only a different `subscribed` value, for example false to true as
 * `subscribed: 1` and "follow", so a reload with the same value stays silent.
 */
function useHubEvents(hub: HubInfo | null) {
  const previousHub = useRef<HubInfo>(null);
  useEffect(() => {
    if (!hub) return;
    const params = { hub: hub.title, featured: Number(hub.featured) };
    if (!previousHub.current) reportEvent(AnalyticsEvents.BROWSE_OPEN_HUB, params);
    else if (previousHub.current.subscribed !== hub.subscribed) {
      const change = hub.subscribed ? { subscribed: 1, value: 'follow' } : { subscribed: 0, value: 'unfollow' };
      reportEvent(AnalyticsEvents.BROWSE_SUBSCRIBE_HUB, { ...params, ...change });
    }
    // Must come after the comparison above, which needs the hub of the previous run.
    previousHub.current = hub;
  }, [hub]);
}
