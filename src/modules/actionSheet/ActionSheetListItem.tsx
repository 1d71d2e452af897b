import { memo } from 'react';
import { Image, type ImageSourcePropType, Text } from 'react-native';
import { AnimationCheckbox, CommonTouchable } from '@/ui';
import { actionSheetStyles } from './actionSheetStyles';
import { Radio } from './Radio';
import { useCheckingStyle } from './useCheckingStyle';

interface Props {
  text?: string;
  /** Closes the sheet itself when it should close. */
  onPress?: () => void;
  icon?: ImageSourcePropType;
  selected?: boolean;
  /** A check box instead of a radio mark. */
  box?: boolean;
  testID?: string;
}

/** One choice of a sheet. Long filter lists draw only those anew whose selection has changed. */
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
  (last, next) => last.selected === next.selected,
);
