import { memo } from 'react';
import { Image, type ImageSourcePropType, Text } from 'react-native';
import { AnimationCheckbox, CommonTouchable } from '@/ui';
import { actionSheetStyles } from './actionSheetStyles';
import { Radio } from './Radio';
import { useCheckingStyle } from './useCheckingStyle';

interface Props {
  text?: string;
  /** Called on a tap, which doesn't close the sheet by itself. */
  onPress?: () => void;
  icon?: ImageSourcePropType;
  selected?: boolean;
  /** Whether to show a checkbox instead of a radio button. */
  box?: boolean;
  testID?: string;
}

/** A choice in a sheet. To keep long filter lists fast, it only rerenders when `selected` changes. */
export const ActionSheetListItem = memo(
  function ActionSheetListItem({ text, onPress, icon, selected, box, testID }: Props) {
    const { itemStyle, itemTextStyle, iconStyle } = useCheckingStyle(text);
    return (
      <CommonTouchable
        accessibilityRole={box ? 'checkbox' : selected == null ? 'button' : 'radio'}
        aria-checked={box ? !!selected : selected}
        testID={testID}
        onPress={onPress && (() => onPress())}
        style={itemStyle}
      >
        {icon && <Image source={icon} style={[actionSheetStyles.defaultImageStyle, iconStyle]} resizeMode="contain" />}
        {box ? <AnimationCheckbox checked={selected} /> : <Radio selected={selected} />}
        <Text style={itemTextStyle}>{text}</Text>
      </CommonTouchable>
    );
  },
  (previous, next) => previous.selected === next.selected,
);
