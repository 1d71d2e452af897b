import { useWindowDimensions } from '@/core';

/** Minimum width of the window in px for columns. */
const minWidth = 600;

/** Returns whether the window is wide enough for columns, unlike that of a phone. */
export const useHasColumns = () => useWindowDimensions().width >= minWidth;
