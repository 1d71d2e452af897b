import { useEffect } from 'react';
import { type HardwareKeyEvent, HardwareKeys } from '@platform';
import { getKeyCode } from '@/modules/pedal/keyCode';
import { rzn } from '@/modules/score/rzn';
import { PedalSettings, scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { type Thunk, useActions } from '@/store';
import { useOnPressPlayHandler } from '../controls/useOnPressPlayHandler';

const { getIsVerticalScroll, getPedalSettings } = scoreStoreChunk.props;

const toggleAutoScroll = (): Thunk => (dispatch, getState) => {
  const isOn = !getIsVerticalScroll(getState());
  reportEvent(AnalyticsEvents.SCORE_AUTO_SCROLL_TURN, { value: isOn ? 'on' : 'off' });
  dispatch(scoreStoreChunk.actions.setIsVerticalScroll(isOn));
};

/** Calls what the user has bound to a key. */
const pressKey =
  (event: HardwareKeyEvent, act: Record<PedalSettings, () => unknown>): Thunk =>
  (_dispatch, getState) => {
    const keyCode = getKeyCode(event);
    const pedalSettings = getPedalSettings(getState());
    const bound = Object.values(PedalSettings).filter((action) => pedalSettings[action] === keyCode);
    reportEvent(AnalyticsEvents.SCORE_KEYPRESS, { keyCode, pedalSettings, isActiveKeyCode: bound.length > 0 });
    bound.forEach((action) => act[action]());
  };

/** A page-turn pedal, or any keyboard, works the score while it is shown. */
export function usePedalListener() {
  const playPause = useOnPressPlayHandler();
  const { autoScroll, press } = useActions({ autoScroll: toggleAutoScroll, press: pressKey });
  useEffect(() => {
    const { setNextPage: nextPage, setPrevPage: prevPage } = rzn.sdk;
    HardwareKeys.onKeyUp((event) => press(event, { playPause, nextPage, prevPage, autoScroll }));
    return () => HardwareKeys.removeKeyUp();
  }, [playPause, autoScroll, press]);
}
