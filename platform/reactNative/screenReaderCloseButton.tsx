import './closeButton.css';
import { useLayoutEffect } from 'react';
import { getDeviceText } from '../texts';
import { isSecondPress } from './secondPress';

interface Props {
  label?: string;
  onPress: () => void;
}

/**
 * The way out of a dialog for who only hears it. Screen readers press the middle of what they have read, so it lies at
 * the window's upper edge, above all else. No stop for Tab, where it would show no ring: a keyboard has Escape.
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

/** The same for a full screen. As after a dialog, the screen below sees to the focus then. */
export function ScreenReaderFullScreenExit(props: Props) {
  useLayoutEffect(() => () => void document.dispatchEvent(new Event('close')), []);
  return <ScreenReaderCloseButton {...props} />;
}
