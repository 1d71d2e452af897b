import { type ComponentType, useEffect, useState } from 'react';
import { NavHeader } from '@/modules/navigation/NavHeader';
import { sendMessage } from '@/reporting';
import { Loader, LoadingError } from '@/ui';

/** A screen whose code arrives with its first use: the file, and the name under which it exports the screen. */
export function lazyScreen<Name extends string>(load: () => Promise<NoInfer<Record<Name, ComponentType>>>, name: Name) {
  let Screen: ComponentType | undefined;
  const preload = async () => void (Screen = (await load())[name]);

  function LazyScreen() {
    const [status, setStatus] = useState<'loading' | 'ready' | 'failed'>(Screen ? 'ready' : 'loading');
    useEffect(() => {
      if (status !== 'loading') return;
      preload().then(
        () => setStatus('ready'),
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
  }

  /** `preload` is for a screen that is known to come: it then opens without a spinner. */
  return Object.assign(LazyScreen, { preload });
}
