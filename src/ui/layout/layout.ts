import { Dimensions } from 'react-native';
import { platform } from '@/core';
import { shadowElevation } from '../tokens/styleConstants';

const { width, height } = Dimensions.get('window');
// An unfolded phone counts as a tablet, but its margins must still fit when it's folded.
const baseMarginFromEdges = platform.isTablet && width >= 720 ? 64 : 20;

/** Spacings and sizes in points. Those based on the window don't change when it's resized. */
export const layout = {
  fullScreenWidth: width,
  fullScreenHeight: height,
  maxWidthTabletContainer: 560,
  maxTabletWidth: 848,
  marginXs: 4,
  marginSm: 8,
  marginXm: 12,
  marginMd: 16,
  marginLg: 24,
  marginXl: 32,
  marginXxl: 42,
  buttonRadius: 8,
  baseMarginFromEdges,
  /** Window width minus the margins. On phones, these are 16 here, not the 20 of `baseMarginFromEdges`. */
  baseMaxWidth: width - 2 * (platform.isTablet ? 64 : 16),
  imageMaxHeight: width * (platform.isTablet ? 1 : 824 / 669),
  shadowElevation,
};

export const ebooksLayout = {
  listSectionHeight: 260,
  listItemWidth: 160,
  categoryItemHeight: 176,
  twoColumnItemWidth: (width - 2 * baseMarginFromEdges) / 2 - 20,
};
