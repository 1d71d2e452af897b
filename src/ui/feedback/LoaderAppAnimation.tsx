import { memo, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { AnimationPlayer, preloadAnimation } from '@platform';
import { globalStyles } from '../layout/globalStyles';

const source = { uri: 'start.json' };

/** Preloads the start animation while the app is still loading. Only phones show it. */
export const preloadStartAnimation = () => preloadAnimation(source.uri);

interface Props {
  /** Tablets skip the animation. */
  isTablet: boolean;
  /** Called with true when the animation has ended, or at once on tablets. The app waits for this before it opens. */
  setIsFinishAnimation: (isFinished: boolean) => void;
}

/** Shown until the app is ready. Phones play the start animation, which calls `onFinish` even if it can't be loaded. */
export const LoaderAppAnimation = memo(function LoaderAppAnimation({ isTablet, setIsFinishAnimation }: Props) {
  useEffect(() => {
    if (isTablet) setIsFinishAnimation(true);
  }, [isTablet, setIsFinishAnimation]);

  return (
    <View style={globalStyles.flex1FullWidth}>
      {!isTablet && (
        <AnimationPlayer
          source={source}
          autoPlay
          onFinish={() => setIsFinishAnimation(true)}
          style={StyleSheet.absoluteFill}
        />
      )}
    </View>
  );
});
