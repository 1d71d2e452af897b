import './closeButton.css';
import { deviceText } from '../texts';
import { isSecondPress } from './secondPress';

/**
 * The way out of a dialog for who only hears it. Screen readers press the middle of what they have read, so it lies at
 * the window's upper edge, above all of the dialog. No stop for Tab, where it would show no ring: a keyboard has Escape.
 */
export const CloseButton = ({ onPress }: { onPress: () => void }) => (
  <button
    type="button"
    tabIndex={-1}
    aria-label={deviceText('device.close')}
    className="device-close"
    onClick={(event) => isSecondPress(event) || onPress()}
  />
);
