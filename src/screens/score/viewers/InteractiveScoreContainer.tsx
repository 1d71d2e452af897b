/*
 * Shows a score through the engine's view and turns taps into page turns or a store action. The
 * scroll mode is derived from the store and the device's orientation, then goes down to
 * RZNContainer with the source and position. Taps come back up as an x and a width, which
 * getTapZone sorts into zones.
 */
import { LayoutAnimation } from 'react-native';
import { useIsLandscape, useWindowDimensions } from '@/core';
import { usePedalListener } from '@/modules/pedal/usePedalListener';
import { useRateScoreFlow } from '@/modules/rating/useRateScoreFlow';
import { rzn } from '@/modules/score/rzn';
import { scoreStoreChunk, TScrollMode, useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents } from '@/reporting';
import { useActions, useValues } from '@/store';
import { Rect } from '@/ui';
import { ScoreOnboardingContainer } from '../onboarding/ScoreOnboardingContainer';
import { reportScoreEvent } from '../reportScoreEvent';
import type { ViewerSource } from '../useFetchScore';
import { RZNContainer } from './RZNContainer';
import { getTapZone } from './tapZones';

const { getIsHorizontalInLandscape, getIsVerticalScroll } = scoreStoreChunk.props;

function useScrollMode() {
  const [isVertical, isHorizontalInLandscape] = useValues([getIsVerticalScroll, getIsHorizontalInLandscape]);
  // Landscape wins: with both settings on, the score scrolls horizontally when held sideways and
  // vertically when upright. The hook stands first in the condition because behind the && it would
  // run only on some renders.
  if (useIsLandscape() && isHorizontalInLandscape) return TScrollMode.HORIZONTAL;
  return isVertical ? TScrollMode.VERTICAL : TScrollMode.PAGE;
}

interface Props {
  source: ViewerSource;
  position?: number;
  onMove: (position: number) => void;
}

/** Viewer for scores that the engine renders and plays. */
export function InteractiveScoreContainer({ source, position, onMove }: Props) {
  const score = useCurrentScore();
  const scrollMode = useScrollMode();
  const isLandscape = useIsLandscape();
  const { width, height } = useWindowDimensions();
  const { toggleInCenterPressed } = useActions(scoreStoreChunk.actions);
  usePedalListener();
  useRateScoreFlow();

  function handleTap(x: number, viewWidth: number) {
    const zone = getTapZone(x, viewWidth);
    if (zone === 'previous') return void rzn.sdk.setPrevPage();
    if (zone === 'next') return void rzn.sdk.setNextPage();
    // This animates only the next layout change, so it has to come before the action that causes
    // one.
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    toggleInCenterPressed({ isLandscape });
    reportScoreEvent(AnalyticsEvents.SCORE_CENTER_CLICK);
  }

  // This return has to stay below the hooks, which React needs in the same order on every render.
  if (!score) return null;
  return (
    <>
      <RZNContainer
        source={source}
        score={score}
        scrollMode={scrollMode}
        position={position}
        onMove={onMove}
        onSingleTap={handleTap}
      />
      <ScoreOnboardingContainer step={0} anchor={new Rect(width / 2, height / 3, 0, 0)} />
      <ScoreOnboardingContainer step={3} anchor={new Rect(width / 2, height / 2, 0, 0)} />
    </>
  );
}
