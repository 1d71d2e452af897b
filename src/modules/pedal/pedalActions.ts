import type { TranslationKey } from '@/locale';
import { handlePlayPress } from '@/modules/score/handlePlayPress';
import { rzn } from '@/modules/score/rzn';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, store } from '@/store';

interface PedalAction {
  /** Name of the pedal setting that stores which key triggers this action. */
  name: string;
  title: TranslationKey;
  run: () => void;
}

const goToNextPage = () => void rzn.sdk.setNextPage();
const goToPrevPage = () => void rzn.sdk.setPrevPage();

function toggleAutoScroll() {
  const shouldTurnOn = !getStoreValue(scoreStoreChunk.props.getIsVerticalScroll);
  reportEvent(AnalyticsEvents.SCORE_AUTO_SCROLL_TURN, { value: shouldTurnOn ? 'on' : 'off' });
  store.dispatch(scoreStoreChunk.actions.setIsVerticalScroll(shouldTurnOn));
}

/** Actions on a score that a page-turn pedal can trigger, in the order of the settings screen. */
export const pedalActions = [
  { name: 'nextPage', title: 'bluetooth_pedal.next_page', run: goToNextPage },
  { name: 'prevPage', title: 'bluetooth_pedal.prev_page', run: goToPrevPage },
  { name: 'playPause', title: 'bluetooth_pedal.play', run: handlePlayPress },
  { name: 'autoScroll', title: 'bluetooth_pedal.autoscroll', run: toggleAutoScroll },
] as const satisfies PedalAction[];

export type PedalSettings = (typeof pedalActions)[number]['name'];
