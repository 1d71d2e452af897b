/*
 * Picks one of two layouts for a step's heading and optional text, without any state.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { AppText, OnboardingTitleComponent } from '@/ui';
import { tourStyles } from './tourStyles';

interface Props {
  title: ReactNode;
  subTitle?: ReactNode;
  isRebrandingExp: boolean;
}

/** Title and text of a step, in the classic or the new design. */
export function TourTitle({ title, subTitle, isRebrandingExp }: Props) {
  if (isRebrandingExp) return <OnboardingTitleComponent title={title} subTitle={subTitle} />;
  // `!!` turns an empty subtitle into `false`. A bare empty string inside a `View` can raise an
  // error in React Native.
  return (
    <View style={tourStyles.column}>
      <AppText role="heading" rawText={title} style={tourStyles.heading} />
      {!!subTitle && <AppText rawText={subTitle} style={tourStyles.text} />}
    </View>
  );
}
