import { Image } from 'react-native';
import { colors } from '../tokens/colors';

interface Props {
  uri?: string | null;
  size?: number;
  backgroundColor?: string;
}

/** A user's round profile picture, or a gray disc if there is none. */
export const UserAvatar = ({ uri, size = 44, backgroundColor = colors.gray }: Props) => (
  <Image
    source={uri ? { uri } : undefined}
    style={{ width: size, height: size, borderRadius: size / 2, backgroundColor }}
  />
);
