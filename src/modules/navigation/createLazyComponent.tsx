import { type ComponentType, type ReactNode, useEffect, useState } from 'react';
import { useTimeout } from '@/core';
import { sendMessage } from '@/reporting';
import { Loader, LoadingError } from '@/ui';

/** A spinner that appears after 300 ms. Most code loads faster, and the spinner would only flash. */
function DelayedLoader() {
  const [isVisible, setIsVisible] = useState(false);
  useTimeout(() => setIsVisible(true), 300);
  // The height only matters in a sheet, which is as high as its content.
  return <Loader isFullScreen color={isVisible ? undefined : 'transparent'} style={{ minHeight: 200 }} />;
}

/** Creates a component that loads its code on first render. Shows a spinner meanwhile, or a retry button on failure. */
export function createLazyComponent<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  errorHeader?: ReactNode,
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
    if (status === 'loading') return <DelayedLoader />;
    return (
      <>
        {errorHeader}
        <LoadingError onRetry={() => setStatus('loading')} />
      </>
    );
  }

  // Call `preload` if the component will soon be needed, so that it opens without a spinner.
  return Object.assign(LazyComponent, { preload });
}
