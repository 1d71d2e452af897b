import { useEffect, useState } from 'react';
import { exists } from '@/core';
import { getSoundfontEnabledStatus, getSoundfontId } from '@/legacy/HQSoundFont';
import { hqSoundfontPath } from '@/modules/score/soundfontThunks';
import { useValues } from '@/store';

/** Returns whether the user has turned on HQ sound and its soundfont is on the device. */
export function useIsHQSoundActive() {
  const [isEnabled, soundfontId] = useValues([getSoundfontEnabledStatus, getSoundfontId]);
  const [isInstalled, setIsInstalled] = useState(false);
  useEffect(() => {
    let isCurrent = true;
    void exists(hqSoundfontPath).then((fileExists) => isCurrent && setIsInstalled(!!fileExists));
    return () => {
      isCurrent = false;
    };
    // The id changes when the soundfont has been downloaded or deleted.
  }, [isEnabled, soundfontId]);
  return isEnabled && isInstalled;
}
