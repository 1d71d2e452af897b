import { createRecordedMethod } from '../deviceHooks';
import { device } from './device';
import { windowOrientation } from './windowOrientation';

type OrientationName =
  | 'PORTRAIT'
  | 'PORTRAIT-UPSIDEDOWN'
  | 'LANDSCAPE-LEFT'
  | 'LANDSCAPE-RIGHT'
  | 'FACE-UP'
  | 'FACE-DOWN'
  | 'UNKNOWN';

type Listener = (orientation: OrientationName) => void;

const getWindowOrientation = (): OrientationName => (windowOrientation.isLandscape() ? 'LANDSCAPE-LEFT' : 'PORTRAIT');

function createChannel() {
  const listeners = new Set<Listener>();
  return {
    emit: (orientation: OrientationName) => [...listeners].forEach((listener) => listener(orientation)),
    add: (listener: Listener) => void listeners.add(listener),
    remove: (listener: Listener) => void listeners.delete(listener),
  };
}

const appChannel = createChannel();
const deviceChannel = createChannel();
const lockChannel = createChannel();

/** Orientation in which the device is held. */
let deviceOrientation = getWindowOrientation();
/** Orientation in which the app is displayed. */
let displayedOrientation = deviceOrientation;
let lockedOrientation: OrientationName = 'UNKNOWN';

function setDisplayedOrientation(orientation: OrientationName) {
  if (orientation === displayedOrientation) return;
  displayedOrientation = orientation;
  appChannel.emit(orientation);
}

/** Sets how the device is held. Called when the shape of the window changes, and by tests. */
export function turnDevice(orientation: OrientationName) {
  if (orientation === deviceOrientation) return;
  deviceOrientation = orientation;
  deviceChannel.emit(orientation);
  if (lockedOrientation === 'UNKNOWN') setDisplayedOrientation(orientation);
}

function setLock(orientation: OrientationName) {
  if (orientation !== lockedOrientation) {
    lockedOrientation = orientation;
    lockChannel.emit(orientation);
  }
  if (orientation === 'UNKNOWN') setDisplayedOrientation(deviceOrientation);
  // On a tablet or in a large desktop window, a lock only keeps the current orientation.
  else if (!device.isTablet) setDisplayedOrientation(orientation);
}

windowOrientation.onTurn(() => turnDevice(getWindowOrientation()));

export const Orientation = {
  getOrientation: (callback: Listener) => callback(displayedOrientation),
  isLocked: () => lockedOrientation !== 'UNKNOWN',
  lockToPortrait: createRecordedMethod('Orientation.lockToPortrait', () => setLock('PORTRAIT')),
  lockToLandscape: createRecordedMethod('Orientation.lockToLandscape', () => setLock('LANDSCAPE-LEFT')),
  unlockAllOrientations: createRecordedMethod('Orientation.unlockAllOrientations', () => setLock('UNKNOWN')),
  addOrientationListener: appChannel.add,
  removeOrientationListener: appChannel.remove,
  addDeviceOrientationListener: deviceChannel.add,
  removeDeviceOrientationListener: deviceChannel.remove,
  addLockListener: lockChannel.add,
  removeLockListener: lockChannel.remove,
};
