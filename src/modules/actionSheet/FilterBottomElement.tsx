import { StyleSheet, View } from 'react-native';
import { platform } from '@/core';
import { translate } from '@/locale';
import { colors, layout, LinkButton } from '@/ui';

interface Props {
  apply: () => void;
  reset: () => void;
  /** True while something is selected: the buttons then work, whatever the name says. */
  isDisabled?: boolean;
  testID?: string;
}

/** The foot of every filter sheet. */
export function FilterBottomElement({ apply, reset, isDisabled: isActive = false, testID }: Props) {
  // iOS keeps a dimmed button from being pressed, Android only dims it.
  const canPress = isActive || !platform.isIos;
  const getButton = (name: 'reset' | 'apply', color: string, press: () => void) => (
    <LinkButton
      text={translate(`filter.actions.${name}`)}
      color={isActive ? color : colors.grayDisabled}
      onPress={canPress ? () => press() : undefined}
      testID={testID && `${testID} ${name}`}
    />
  );
  return (
    <View style={styles.bar}>
      {getButton('reset', colors.redError, reset)}
      {getButton('apply', colors.link, apply)}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    height: 56,
    paddingHorizontal: layout.marginMd,
    paddingTop: 10,
    borderTopWidth: 1,
    borderTopColor: colors.lightBlue,
  },
});
