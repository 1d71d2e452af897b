import { type ComponentType, useEffect, useState } from 'react';
import { sendMessage } from '@/reporting';
import { firstScreenPromise } from './FirstScreenWatcher';

const retryDelay = 5000;

/** Loads the sheets and dialogs after the first screen. Until then, the store keeps what they should show. */
export function DeferredSheets() {
  const [loadedModule, setLoadedModule] = useState<{ AppSheets: ComponentType }>();

  useEffect(() => {
    async function load() {
      try {
        setLoadedModule(await import('./AppSheets'));
        import('./warmUpScores').catch(() => {});
      } catch (error) {
        sendMessage('lateComponent', error);
        setTimeout(() => void load(), retryDelay);
      }
    }
    void firstScreenPromise.then(load);
  }, []);

  return loadedModule ? <loadedModule.AppSheets /> : null;
}
