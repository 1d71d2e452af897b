import { type ComponentType, useEffect, useState } from 'react';
import { TourSteps } from '@/modules/tour/tourSteps';
import { sendMessage } from '@/reporting';
import { Loader, LoadingError } from '@/ui';
import { useHasTimePassed } from './parts/motion';
import type { StepsProps } from './steps/Steps';

/** Delay in ms before the other steps load, so that the welcome can fade in first. */
const welcomeHeadStart = 600;

/** Loads the steps after the welcome separately, so that the welcome doesn't wait for the animation library. */
export function LazySteps(props: StepsProps) {
  const [code, setCode] = useState<{ Steps: ComponentType<StepsProps> } | 'loading' | 'failed'>('loading');
  const isWelcome = props.step === TourSteps.FIRST_TOUR_SCREEN;
  const isDue = useHasTimePassed(welcomeHeadStart) || !isWelcome;

  useEffect(() => {
    if (!isDue || code !== 'loading') return;
    import('./steps/Steps').then(setCode, (error: unknown) => {
      sendMessage('LateSteps', error);
      setCode('failed');
    });
  }, [isDue, code]);

  if (isWelcome) return null;
  if (code === 'loading') return <Loader isFullScreen />;
  if (code === 'failed') return <LoadingError onRetry={() => setCode('loading')} />;
  return <code.Steps {...props} />;
}
