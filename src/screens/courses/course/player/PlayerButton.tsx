import { Image } from 'react-native';
import { translate, type TranslationKey } from '@/locale';
import { colors, type ImageName, images, TouchableElement } from '@/ui';

interface Props {
  image: ImageName;
  label: TranslationKey;
  size: number;
  onPress: () => void;
  disabled?: boolean;
}

export const PlayerButton = ({ image, label, size, onPress, disabled }: Props) => (
  <TouchableElement aria-label={translate(label)} disabled={disabled} hitSlop={8} onPress={onPress}>
    <Image
      source={images[image]}
      resizeMode="contain"
      tintColor={disabled ? '#C4C4C4' : colors.white}
      style={{ width: size, height: size }}
    />
  </TouchableElement>
);

export const PlayButton = ({ isPlaying, ...rest }: Pick<Props, 'size' | 'onPress'> & { isPlaying: boolean }) => (
  <PlayerButton
    image={isPlaying ? 'pause' : 'playCourses'}
    label={isPlaying ? 'courses.player.pause' : 'courses.player.play'}
    {...rest}
  />
);
