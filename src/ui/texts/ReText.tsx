import { memo } from 'react';
import { type StyleProp, TextInput, type TextInputProps, type TextStyle } from 'react-native';
import Animated, { type SharedValue, useAnimatedProps } from 'react-native-reanimated';

interface Props {
  text: SharedValue<number | string>;
  textStyle?: StyleProp<TextStyle>;
}

const AnimatedTextInput = Animated.createAnimatedComponent(TextInput);

/** Shows an animated percentage without rerendering. Only the text of a `TextInput` can be animated like that. */
export const ReText = memo(function ReText({ text, textStyle }: Props) {
  const animatedProps = useAnimatedProps(() => ({ text: `${text.get()}%` }) as TextInputProps);
  return (
    <AnimatedTextInput
      editable={false}
      tabIndex={-1}
      underlineColorAndroid="transparent"
      defaultValue={`${text.get()}%`}
      animatedProps={animatedProps}
      style={textStyle}
    />
  );
});
