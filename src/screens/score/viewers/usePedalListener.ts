/*
 * Runs the score actions that the user has bound to a hardware key, while the screen has focus.
 * The lookup in getActions serves twice: as the filter given to HardwareKeys, and in pressKey,
 * which reports the key and then dispatches.
 */
import { useCallback } from 'react';
import { type HardwareKeyEvent, HardwareKeys } from '@platform';
import { useFocusEffect } from '@/modules/navigation/navigationHooks';
import { getKeyCode } from '@/modules/pedal/keyCode';
import { pedalActions } from '@/modules/pedal/pedalActions';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, type RootState, type Thunk, useActions } from '@/store';

const { getPedalSettings } = scoreStoreChunk.props;

/** What the user has bound to a key. */
const getActions = (event: HardwareKeyEvent) => (state: RootState) =>
  pedalActions.filter(({ name }) => getPedalSettings(state)[name] === getKeyCode(event));

const pressKey =
  (event: HardwareKeyEvent): Thunk =>
  (dispatch, getState) => {
    const bound = getActions(event)(getState());
    const codes = getPedalSettings(getState());
    reportEvent(AnalyticsEvents.SCORE_KEYPRESS, {
      keyCode: getKeyCode(event),
      pedalSettings: Object.fromEntries(pedalActions.map(({ name }) => [name, codes[name] ?? null])),
      isActiveKeyCode: bound.length > 0,
    });
    // Actions that share a key code all run, in the order of pedalActions.
    bound.forEach(({ press }) => dispatch(press()));
  };

/** A page-turn pedal, or any keyboard, works the score while its screen is in front. */
export function usePedalListener() {
  const { press } = useActions({ press: pressKey });
  useFocusEffect(
    useCallback(() => {
      // The filter reads the store at each key event, so changed bindings apply without
      // registering again.
      HardwareKeys.onKeyUp(press, (event) => getStoreValue(getActions(event)).length > 0);
      // Runs when the screen loses focus or unmounts.
      return () => HardwareKeys.removeKeyUp();
    }, [press]),
  );
}
