import { useEffect, useRef, useState } from 'react';
import { HardwareKeys } from '@platform';
import { getKeyCode } from '@/modules/pedal/keyCode';
import { type PedalSettings, scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';

/** In ms. A pedal that sends Space also presses the focused button, right after its key was bound. */
const echoTime = 100;

/** The action that the next key is bound to, if one waits. */
export function useKeyAssignment() {
  const [activeKey, setActiveKey] = useState<PedalSettings>();
  const lastBound = useRef<{ action: PedalSettings; at: number }>(undefined);
  const { bind } = useActions({ bind: scoreStoreChunk.actions.setPedalSettingsCustom });

  useEffect(() => {
    HardwareKeys.onKeyUp((event) => {
      reportEvent('Pedal Handler', { eventData: JSON.stringify(event) });
      const activeCode = getKeyCode(event);
      if (!activeKey || !activeCode) return;
      bind({ activeKey, activeCode });
      setActiveKey(undefined);
      lastBound.current = { action: activeKey, at: Date.now() };
      reportEvent(AnalyticsEvents.PROFILE_PEDAL_SETUP_SUCCESS, { value: activeKey });
    });
    return () => HardwareKeys.removeKeyUp();
  }, [activeKey, bind]);

  function waitForKey(action: PedalSettings) {
    if (action === lastBound.current?.action && Date.now() - lastBound.current.at < echoTime) return;
    setActiveKey(action);
    reportEvent(AnalyticsEvents.PROFILE_PEDAL_SETUP_CLICK, { value: action });
  }
  return { activeKey, waitForKey };
}
