import { device, systemStoreChunk } from '@/core';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { getStoreValue } from '@/store';

const { getInCenterPressed, getIsFullScreen } = scoreStoreChunk.props;

/** Returns how much of the screen the score takes up, as an event parameter. */
export function getScoreFullScreenAnalytics() {
  const [isFullScreen, isCenterPressed] = [getStoreValue(getIsFullScreen), getStoreValue(getInCenterPressed)];
  const isLandscape = device.canRotate && !!getStoreValue(systemStoreChunk.props.getOrientation)?.includes('LANDSCAPE');
  if (isFullScreen || (isLandscape && isCenterPressed)) return { value: 'fullscreen' };
  return { value: isLandscape || isCenterPressed ? 'half_fullscreen' : 'default' };
}
