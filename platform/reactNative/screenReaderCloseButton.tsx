import './closeButton.css';
import { useLayoutEffect } from 'react';
import { getDeviceText } from '../texts';
import { isSecondPress } from './secondPress';

interface Props {
  label?: string;
  onPress: () => void;
}

/**
 * An invisible close button for screen readers. They press the middle of an element, so nothing may cover the button
 * there. That's why it lies on top of everything else, along the upper edge. Tab skips it, because it has no focus ring
 * and Escape does the same.
 */
export const ScreenReaderCloseButton = ({ label = getDeviceText('device.close'), onPress }: Props) => (
  <button
    type="button"
    tabIndex={-1}
    aria-label={label}
    className="device-close"
    onClick={(event) => isSecondPress(event) || onPress()}
  />
);

/** An exit button for full screen. Fires "close" when it's removed, so that the screen below restores the focus. */
export function ScreenReaderFullScreenExit(props: Props) {
  useLayoutEffect(() => () => void document.dispatchEvent(new Event('close')), []);
  return <ScreenReaderCloseButton {...props} />;
}
