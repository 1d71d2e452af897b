import { useEffect, useState } from 'react';
import { UpdateService } from '@platform';
import { getClientId } from '@/api';
import { fileSystem } from '@/core';
import { hqSoundfontPath } from '@/modules/score/soundfontThunks';

interface DeviceFacts {
  clientId?: string;
  /** Digest and date of the installed soundfont. */
  currentSF?: string;
  historySF?: string;
  updateAppVersion?: string;
}

/** What only the device can tell. Without a soundfont it tells of no update either. */
export function useDeviceInfo() {
  const [facts, setFacts] = useState<DeviceFacts>({});

  useEffect(() => {
    const add = (found: DeviceFacts) => setFacts((known) => ({ ...known, ...found }));
    async function load() {
      const [currentSF, { mtime }] = await Promise.all([
        fileSystem.hash(hqSoundfontPath, 'sha1'),
        fileSystem.stat(hqSoundfontPath),
      ]);
      add({ currentSF, historySF: mtime.toISOString() });
      add({ updateAppVersion: (await UpdateService.getUpdateMetadata())?.appVersion });
    }
    void getClientId().then((clientId) => add({ clientId }));
    load().catch(() => {});
  }, []);

  return facts;
}
