import { type ComponentType, useEffect, useState } from 'react';
import { sendMessage } from '@/reporting';
import { firstScreenPromise } from './FirstScreenWatcher';

const retryDelay = 5000;

/** Creates a component whose code loads after the first screen. Until then, the store keeps what it should show. */
export function createDeferredComponent(load: () => Promise<ComponentType>): ComponentType {
  return function DeferredComponent() {
    const [loaded, setLoaded] = useState<{ Component: ComponentType }>();

    useEffect(() => {
      let isUnmounted = false;
      function tryToLoad() {
        if (isUnmounted) return;
        load().then(
          (Component) => setLoaded({ Component }),
          (error: unknown) => {
            sendMessage('lateComponent', error);
            setTimeout(tryToLoad, retryDelay);
          },
        );
      }
      void firstScreenPromise.then(tryToLoad);
      return () => void (isUnmounted = true);
    }, []);

    return loaded ? <loaded.Component /> : null;
  };
}
