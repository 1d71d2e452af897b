import { type ComponentType, useEffect, useState } from 'react';
import { TourSteps } from '@/modules/tour/tourSteps';
import { sendMessage } from '@/reporting';
import { Loader, LoadingError } from '@/ui';
import { useHasTimePassed } from './parts/motion';
import type { StepsProps } from './steps/Steps';

/** Delay in ms before the other steps load, so that the welcome can fade in first. */
const loadDelay = 600;

/** Loads the steps after the welcome separately, so that the welcome doesn't wait for the animation library. */
export function LazySteps(props: StepsProps) {
  const [stepsModule, setStepsModule] = useState<{ Steps: ComponentType<StepsProps> } | 'loading' | 'failed'>(
    'loading',
  );
  const isWelcomeStep = props.step === TourSteps.FIRST_TOUR_SCREEN;
  const shouldLoad = useHasTimePassed(loadDelay) || !isWelcomeStep;

  useEffect(() => {
    if (!shouldLoad || stepsModule !== 'loading') return;
    import('./steps/Steps').then(setStepsModule, (error: unknown) => {
      sendMessage('LateSteps', error);
      setStepsModule('failed');
    });
  }, [shouldLoad, stepsModule]);

  if (isWelcomeStep) return null;
  if (stepsModule === 'loading') return <Loader isFullScreen />;
  if (stepsModule === 'failed') return <LoadingError onRetry={() => setStepsModule('loading')} />;
  return <stepsModule.Steps {...props} />;
}
