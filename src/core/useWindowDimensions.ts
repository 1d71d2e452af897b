import { useDimensions } from './useDimensions';

/** The window as it stands, whatever the orientation lock says. */
export function useWindowDimensions() {
  const { width, height } = useDimensions('window');
  return { width, height };
}

export function useIsLandscape() {
  const { width, height } = useWindowDimensions();
  return width > height;
}
