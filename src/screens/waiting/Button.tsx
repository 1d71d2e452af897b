import {
  ActivityIndicator,
  Image,
  type ImageSourcePropType,
  type ImageStyle,
  type StyleProp,
  Text,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { translate } from '@/locale';
import { actionSheetStyles } from '@/modules/actionSheet/actionSheetStyles';
import { colors, TouchableElement } from '@/ui';

interface Props {
  title: string;
  icon?: ImageSourcePropType;
  iconStyle?: StyleProp<ImageStyle>;
  titleStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
  onPress?: () => void;
  /** Whether to show a spinner instead of the icon, and ignore presses. */
  isLoading?: boolean;
  /** Whether the score is a favorite. Used for the label of a heart icon. */
  isFavorited?: boolean;
  disabled?: boolean;
}

const getHeartLabel = (isFavorited: boolean) =>
  translate(isFavorited ? 'score_action_sheet.favorite_del_button' : 'score_action_sheet.favorite_add_button');

/** A button in the sheets for a score and its rating. */
export function Button({
  title,
  icon,
  iconStyle,
  titleStyle,
  style,
  onPress,
  isLoading,
  isFavorited,
  disabled,
}: Props) {
  const iconLabel = isFavorited === undefined ? undefined : getHeartLabel(isFavorited);
  return (
    <TouchableElement
      disabled={disabled}
      aria-busy={isLoading}
      onPress={isLoading ? undefined : onPress}
      style={[style, disabled && actionSheetStyles.disabledButton]}
    >
      {icon && isLoading && <ActivityIndicator size="small" color={colors.link} />}
      {icon && !isLoading && <Image source={icon} accessibilityLabel={iconLabel} style={iconStyle} />}
      <Text style={titleStyle}>{title}</Text>
    </TouchableElement>
  );
}
