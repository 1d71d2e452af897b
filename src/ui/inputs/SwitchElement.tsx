/*
 * Wraps the native `Switch` with default colors for each platform. It holds no state, so the
 * parent has to pass the new `value` after a change.
 */
import { memo } from 'react';
import { StyleSheet, Switch } from 'react-native';
import { platform } from '@/core';
import { styleConstants } from '../tokens/styleConstants';

interface Props {
  value?: boolean;
  onValueChange?: (value: boolean) => void;
  /** Background color on iOS while the switch is off. */
  iosBackgroundColor?: string;
  trackColor?: { false?: string; true?: string };
  thumbColorAndroid?: string;
  testID?: string;
  'aria-label'?: string;
}

/**
 * On iOS, there is no `false` color, because `iosBackgroundColor` covers the off state.
 */
const defaultTrackColor = platform.isIos
  ? { true: styleConstants.COLOR_PRACTICE_MODE }
  : { true: styleConstants.COLOR_PRACTICE_MODE_0_5, false: styleConstants.COLOR_SILVER_DEEP_0_5 };

/** A switch in the color of practice mode. */
export const SwitchElement = memo(function SwitchElement(props: Props) {
  // A given `trackColor` replaces the default as a whole: if it just has `true`, the default
  // `false` color is gone too. An empty `thumbColorAndroid` counts as not set.
  const { iosBackgroundColor, trackColor = defaultTrackColor, thumbColorAndroid, ...rest } = props;
  return (
    <Switch
      {...rest}
      style={styles.switch}
      trackColor={trackColor}
      thumbColor={platform.isIos ? undefined : thumbColorAndroid || styleConstants.COLOR_SILVER_DEEP}
      ios_backgroundColor={platform.isIos ? iosBackgroundColor : undefined}
    />
  );
});

const styles = StyleSheet.create({ switch: { height: 24 } });
