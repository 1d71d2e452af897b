import { useEffect, useState } from 'react';
import { UpdateService } from '@platform';
import { getClientId } from '@/api';
import { fileSystem } from '@/core';
import { hqSoundfontPath } from '@/modules/score/soundfontThunks';

interface InstallationInfo {
  clientId?: string;
  /** SHA-1 hash of the installed HQ soundfont. */
  currentSF?: string;
  /** Date of the installed HQ soundfont. */
  historySF?: string;
  updateAppVersion?: string;
}

/** Loads facts about this installation. If it has no HQ soundfont, `updateAppVersion` is missing, too. */
export function useInstallationInfo() {
  const [info, setInfo] = useState<InstallationInfo>({});

  useEffect(() => {
    const addInfo = (newInfo: InstallationInfo) => setInfo((current) => ({ ...current, ...newInfo }));
    async function load() {
      const [currentSF, { mtime }] = await Promise.all([
        fileSystem.hash(hqSoundfontPath, 'sha1'),
        fileSystem.stat(hqSoundfontPath),
      ]);
      addInfo({ currentSF, historySF: mtime.toISOString() });
      addInfo({ updateAppVersion: (await UpdateService.getUpdateMetadata())?.appVersion });
    }
    void getClientId().then((clientId) => addInfo({ clientId }));
    load().catch(() => {});
  }, []);

  return info;
}
