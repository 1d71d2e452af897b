import { type ComponentType, useEffect, useState } from 'react';
import { NavHeader } from '@/modules/navigation/NavHeader';
import { sendMessage } from '@/reporting';
import { Loader, LoadingError } from '@/ui';

/** A screen whose code arrives with its first use: the file, and the name under which it exports the screen. */
export function lazyScreen<Name extends string>(
  load: () => Promise<NoInfer<Record<Name, ComponentType>>>,
  name: Name,
): ComponentType {
  let Screen: ComponentType | undefined;

  return function LazyScreen() {
    const [status, setStatus] = useState<'loading' | 'ready' | 'failed'>('loading');
    useEffect(() => {
      if (Screen || status !== 'loading') return;
      load().then(
        (loaded) => {
          Screen = loaded[name];
          setStatus('ready');
        },
        (error: unknown) => {
          sendMessage('lazyScreen', error);
          setStatus('failed');
        },
      );
    }, [status]);

    if (Screen) return <Screen />;
    if (status === 'loading') return <Loader isFullScreen />;
    return (
      <>
        <NavHeader noNotifications />
        <LoadingError onRetry={() => setStatus('loading')} />
      </>
    );
  };
}
