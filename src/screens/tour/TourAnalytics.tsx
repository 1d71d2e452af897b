/*
 * Renders nothing, and turns the stored step and conversion data into reports while it is mounted.
 */
import { memo, useEffect } from 'react';
import { analyticsStoreChunk } from '@/modules/analytics/analyticsStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { tourInstallScreenStoreChunk } from '@/modules/tour/tourInstallScreenStoreChunk';
import { reportTourEnd, reportTourInstallStep, sendConversionDataAnalytics } from '@/modules/tour/tourReports';
import { getStoreValue, useValues } from '@/store';

const { getStep } = tourInstallScreenStoreChunk.props;

/** Reports each step, the end of the tour, and the ad campaign that a new user came from. */
export const TourAnalytics = memo(function TourAnalytics() {
  const [step, conversionData] = useValues([getStep, analyticsStoreChunk.props.getConversionData]);

  useEffect(() => reportTourInstallStep(step), [step]);
  // The returned function runs when the focus is lost. It reads the step from the store at that
  // moment, because a step captured at focus would be out of date.
  useOnFocus(() => () => reportTourEnd(getStoreValue(getStep)), []);
  useEffect(() => {
    // Once the finished tour is marked in storage, later campaign data isn't reported.
    if (conversionData && !marketingStorage.get('tourInstallshown')) sendConversionDataAnalytics(conversionData);
  }, [conversionData]);

  return null;
});
