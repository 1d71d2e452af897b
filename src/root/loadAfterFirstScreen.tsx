import { type ComponentType, useEffect, useState } from 'react';
import { sendMessage } from '@/reporting';
import { afterFirstScreen } from './FirstScreenWatcher';

const retryDelay = 5000;

/** For what nobody sees at the start: its code comes later. What a feature opens meanwhile waits in the store. */
export function loadAfterFirstScreen(load: () => Promise<ComponentType>): ComponentType {
  return function LateComponent() {
    const [loaded, setLoaded] = useState<{ Component: ComponentType }>();

    useEffect(() => {
      let isGone = false;
      function tryToLoad() {
        if (isGone) return;
        load().then(
          (Component) => setLoaded({ Component }),
          (error: unknown) => {
            sendMessage('lateComponent', error);
            setTimeout(tryToLoad, retryDelay);
          },
        );
      }
      void afterFirstScreen.then(tryToLoad);
      return () => void (isGone = true);
    }, []);

    return loaded ? <loaded.Component /> : null;
  };
}
