import { useState } from 'react';
import type { HardwareKeyEvent } from '@platform';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { getKeyCode } from '@/modules/pedal/keyCode';
import type { PedalSettings } from '@/modules/pedal/pedalActions';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';
import { listenToHardwareKeys } from '@/system';

/** Assigns the next pressed key to an action. `activeKey` is the action that waits for a key, if there is one. */
export function useKeyAssignment() {
  const [activeKey, setActiveKey] = useState<PedalSettings>();
  const { bind } = useActions({ bind: scoreStoreChunk.actions.setPedalSettingsCustom });

  useOnFocus(() => {
    function handleKeyPress(event: HardwareKeyEvent) {
      reportEvent('Pedal Handler', { eventData: JSON.stringify(event) });
      const activeCode = getKeyCode(event);
      if (!activeKey || !activeCode) return;
      bind({ activeKey, activeCode });
      setActiveKey(undefined);
      reportEvent(AnalyticsEvents.PROFILE_PEDAL_SETUP_SUCCESS, { value: activeKey });
    }
    return listenToHardwareKeys(handleKeyPress, () => !!activeKey);
  }, [activeKey, bind]);

  function waitForKey(actionName: PedalSettings) {
    setActiveKey(actionName);
    reportEvent(AnalyticsEvents.PROFILE_PEDAL_SETUP_CLICK, { value: actionName });
  }
  return { activeKey, waitForKey };
}
