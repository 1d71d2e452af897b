import { StyleSheet, View } from 'react-native';
import { platform } from '@/core';
import { translate } from '@/locale';
import { colors, layout, LinkButton } from '@/ui';

interface Props {
  apply: () => void;
  reset: () => void;
  /** Despite the name, true enables the buttons, for example while filters are selected. */
  isDisabled?: boolean;
  testID?: string;
}

/** The "Reset" and "Apply" buttons at the bottom of a filter sheet. */
export function FilterBottomElement({ apply, reset, isDisabled: isActive = false, testID }: Props) {
  // On Android, the buttons still work while they look disabled.
  const canPress = isActive || !platform.isIos;
  const renderButton = (name: 'reset' | 'apply', color: string, onPress: () => void) => (
    <LinkButton
      text={translate(`filter.actions.${name}`)}
      color={isActive ? color : colors.grayDisabled}
      onPress={canPress ? () => onPress() : undefined}
      testID={testID && `${testID} ${name}`}
    />
  );
  return (
    <View style={styles.bar}>
      {renderButton('reset', colors.redError, reset)}
      {renderButton('apply', colors.link, apply)}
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
