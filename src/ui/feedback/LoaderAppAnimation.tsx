import { memo, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { AnimationPlayer, preloadAnimation } from '@platform';
import { globalStyles } from '../layout/globalStyles';

const source = { uri: 'start.json' };

/** For phones, while the app still asks for what it needs to show the loader. */
export const preloadStartAnimation = () => preloadAnimation(source.uri);

interface Props {
  /** Tablets don't wait for the animation. */
  isTablet: boolean;
  /** The app opens after this was called with true. */
  setIsFinishAnimation: (isFinished: boolean) => void;
}

/**
 * What the app shows until it is ready: the launch splash, whose mark a phone sets in motion. The player reports its end
 * even when the animation can't play.
 */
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
