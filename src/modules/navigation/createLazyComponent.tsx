import { type ComponentType, type ReactNode, useEffect, useState } from 'react';
import { sendMessage } from '@/reporting';
import { Loader, LoadingError } from '@/ui';

/** Fills its place with a spinner until its code has arrived, or with the way to ask for the code again. */
export function createLazyComponent<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  aboveError?: ReactNode,
) {
  let Component: ComponentType<Props> | undefined;
  const preload = async () => void (Component = await load());

  function LazyComponent(props: Props) {
    const [status, setStatus] = useState<'loading' | 'ready' | 'failed'>(Component ? 'ready' : 'loading');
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

    if (Component) return <Component {...props} />;
    if (status === 'loading') return <Loader isFullScreen />;
    return (
      <>
        {aboveError}
        <LoadingError onRetry={() => setStatus('loading')} />
      </>
    );
  }

  /** `preload` is for what is known to come: it then opens without a spinner. */
  return Object.assign(LazyComponent, { preload });
}
