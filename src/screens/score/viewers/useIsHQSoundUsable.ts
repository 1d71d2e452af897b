import { useEffect, useState } from 'react';
import { exists } from '@/core';
import { getSoundfontEnabledStatus, getSoundfontId } from '@/legacy/HQSoundFont';
import { hqSoundfontPath } from '@/modules/score/soundfontThunks';
import { useValues } from '@/store';

/** The user wants the better sound, and the device has it. */
export function useIsHQSoundUsable() {
  const [isEnabled, soundfontId] = useValues([getSoundfontEnabledStatus, getSoundfontId]);
  const [isInstalled, setIsInstalled] = useState(false);
  useEffect(() => {
    let isCurrent = true;
    void exists(hqSoundfontPath).then((answer) => isCurrent && setIsInstalled(!!answer));
    return () => {
      isCurrent = false;
    };
    // The id changes when a download has ended.
  }, [isEnabled, soundfontId]);
  return isEnabled && isInstalled;
}
