import { type ComponentType, useEffect, useState } from 'react';
import { sendMessage } from '@/reporting';

/** Time for the first screen to get its own code and data. */
const startDelay = 1000;
const retryDelay = 5000;

/** For what nobody sees at the start: its code comes later. What a feature opens meanwhile waits in the store. */
export function lateComponent(load: () => Promise<ComponentType>): ComponentType {
  return function LateComponent() {
    const [loaded, setLoaded] = useState<{ Component: ComponentType }>();

    useEffect(() => {
      let timer = setTimeout(tryToLoad, startDelay);
      function tryToLoad() {
        load().then(
          (Component) => setLoaded({ Component }),
          (error: unknown) => {
            sendMessage('lateComponent', error);
            timer = setTimeout(tryToLoad, retryDelay);
          },
        );
      }
      return () => clearTimeout(timer);
    }, []);

    return loaded ? <loaded.Component /> : null;
  };
}
