import type { HardwareKeyEvent } from '@platform';
import { getHasSessionEnded } from '@/modules/auth/authStoreChunk';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, type RootState } from '@/store';
import { listenToHardwareKeys } from '@/system';
import { getKeyCode } from './keyCode';
import { pedalActions, type PedalSettings } from './pedalActions';

const { getPedalSettings } = scoreStoreChunk.props;

/**
 * Returns the actions assigned to a key. After the session has ended, returns none. Otherwise, a key could start the
 * score while an overlay covers the pause button.
 */
const getActions = (event: HardwareKeyEvent) => (state: RootState) =>
  getHasSessionEnded(state)
    ? []
    : pedalActions.filter(({ name }) => getPedalSettings(state)[name] === getKeyCode(event));

function handleKeyPress(event: HardwareKeyEvent, actionNames: readonly PedalSettings[]) {
  const boundActions = getStoreValue(getActions(event));
  const keyCodeByAction = getStoreValue(getPedalSettings);
  reportEvent(AnalyticsEvents.SCORE_KEYPRESS, {
    keyCode: getKeyCode(event),
    pedalSettings: Object.fromEntries(pedalActions.map(({ name }) => [name, keyCodeByAction[name] ?? null])),
    isActiveKeyCode: boundActions.length > 0,
  });
  boundActions.filter(({ name }) => actionNames.includes(name)).forEach(({ run }) => run());
}

const allActionNames = pedalActions.map(({ name }) => name);

/** Lets a page-turn pedal or keyboard control the score while its screen is in front. Only runs the given actions. */
export function usePedalListener(actionNames: readonly PedalSettings[] = allActionNames) {
  useOnFocus(
    () =>
      listenToHardwareKeys(
        (event) => handleKeyPress(event, actionNames),
        (event) => getStoreValue(getActions(event)).length > 0,
      ),
    [actionNames],
  );
}
