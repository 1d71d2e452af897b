import { useEffect, useState } from 'react';
import { type HardwareKeyEvent, HardwareKeys } from '@platform';
import { getKeyCode } from '@/modules/pedal/keyCode';
import type { PedalSettings } from '@/modules/pedal/pedalActions';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';

/** The action that the next key is bound to, if one waits. */
export function useKeyAssignment() {
  const [activeKey, setActiveKey] = useState<PedalSettings>();
  const { bind } = useActions({ bind: scoreStoreChunk.actions.setPedalSettingsCustom });

  useEffect(() => {
    function press(event: HardwareKeyEvent) {
      reportEvent('Pedal Handler', { eventData: JSON.stringify(event) });
      const activeCode = getKeyCode(event);
      if (!activeKey || !activeCode) return;
      bind({ activeKey, activeCode });
      setActiveKey(undefined);
      reportEvent(AnalyticsEvents.PROFILE_PEDAL_SETUP_SUCCESS, { value: activeKey });
    }
    HardwareKeys.onKeyUp(press, () => !!activeKey);
    return () => HardwareKeys.removeKeyUp();
  }, [activeKey, bind]);

  function waitForKey(action: PedalSettings) {
    setActiveKey(action);
    reportEvent(AnalyticsEvents.PROFILE_PEDAL_SETUP_CLICK, { value: action });
  }
  return { activeKey, waitForKey };
}
