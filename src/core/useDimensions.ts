import { useEffect, useState } from 'react';
import { Dimensions } from 'react-native';

/** Returns the current size of the window or the screen, and rerenders when it changes. */
export function useDimensions(kind: 'window' | 'screen') {
  const [dimensions, setDimensions] = useState(() => Dimensions.get(kind));
  useEffect(() => {
    const subscription = Dimensions.addEventListener('change', (sizes) => setDimensions(sizes[kind]));
    return () => subscription.remove();
  }, [kind]);
  return dimensions;
}
