/*
 * Waits for one hardware key at a time and stores it as the key of a chosen action.
 * startAssignment puts the action in state, the next key press that has a code is dispatched
 * together with it, and the state is cleared again.
 */
import { useState } from 'react';
import type { HardwareKeyEvent } from '@platform';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { getKeyCode } from '@/modules/pedal/keyCode';
import type { PedalSettings } from '@/modules/pedal/pedalActions';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';
import { listenToHardwareKeys } from '@/system';

/** Assigns the next pressed key to an action. `activeAction` is the action that waits for a key, if there is one. */
export function useKeyAssignment() {
  const [activeAction, setActiveAction] = useState<PedalSettings>();
  const { assignKey } = useActions({ assignKey: scoreStoreChunk.actions.setPedalSettingsCustom });

  useOnFocus(() => {
    function handleKeyPress(event: HardwareKeyEvent) {
      reportEvent('Pedal Handler', { eventData: JSON.stringify(event) });
      const activeCode = getKeyCode(event);
      // A key without a code leaves the action waiting, so the user can simply press another one.
      if (!activeAction || !activeCode) return;
      assignKey({ activeKey: activeAction, activeCode });
      setActiveAction(undefined);
      reportEvent(AnalyticsEvents.PROFILE_PEDAL_SETUP_SUCCESS, { value: activeAction });
    }
    // Both callbacks close over activeAction, so it must stay a dependency. With a stale closure
    // the handler would still see undefined after startAssignment and drop the key.
    return listenToHardwareKeys(handleKeyPress, () => !!activeAction);
  }, [activeAction, assignKey]);

  function startAssignment(actionName: PedalSettings) {
    setActiveAction(actionName);
    reportEvent(AnalyticsEvents.PROFILE_PEDAL_SETUP_CLICK, { value: actionName });
  }
  return { activeAction, startAssignment };
}
