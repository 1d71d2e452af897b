import { memo, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { AnimationPlayer } from '@platform';
import { globalStyles } from '../layout/globalStyles';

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
          source={{ uri: 'start.json' }}
          autoPlay
          onFinish={() => setIsFinishAnimation(true)}
          style={StyleSheet.absoluteFill}
        />
      )}
    </View>
  );
});
