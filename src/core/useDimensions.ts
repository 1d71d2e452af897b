import { useEffect, useState } from 'react';
import { Dimensions } from 'react-native';

/** The size of the window or of the screen, kept current. */
export function useDimensions(kind: 'window' | 'screen') {
  const [dimensions, setDimensions] = useState(() => Dimensions.get(kind));
  useEffect(() => {
    const subscription = Dimensions.addEventListener('change', (sizes) => setDimensions(sizes[kind]));
    return () => subscription.remove();
  }, [kind]);
  return dimensions;
}
