import { useEffect, useState } from 'react';
import { UpdateService } from '@platform';
import { getClientId } from '@/api';
import { fileSystem } from '@/core';
import { hqSoundfontPath } from '@/modules/score/soundfontThunks';

interface DeviceFacts {
  clientId?: string;
  /** SHA-1 hash of the installed HQ soundfont. */
  currentSF?: string;
  /** Date of the installed HQ soundfont. */
  historySF?: string;
  updateAppVersion?: string;
}

/** Loads facts about this installation. If it has no HQ soundfont, `updateAppVersion` is missing, too. */
export function useInstallationInfo() {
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
