import { recorded } from '../deviceHooks';
import { createListeners } from '../listeners';
import { isTextField } from '../reactNative/textFields';
import { device } from './device';
import { windowSize } from './windowSize';

type OrientationName =
  | 'PORTRAIT'
  | 'PORTRAIT-UPSIDEDOWN'
  | 'LANDSCAPE-LEFT'
  | 'LANDSCAPE-RIGHT'
  | 'FACE-UP'
  | 'FACE-DOWN'
  | 'UNKNOWN';

type Listener = (orientation: OrientationName) => void;

/** A window wider than high is a phone lying on its side. */
function shape(): OrientationName {
  const { width, height } = windowSize();
  return width > height ? 'LANDSCAPE-LEFT' : 'PORTRAIT';
}

function createChannel() {
  const listeners = createListeners<[orientation: OrientationName]>();
  const removers = new Map<Listener, () => void>();
  return {
    emit: listeners.emit,
    add: (listener: Listener) => void removers.set(listener, listeners.add(listener)),
    remove: (listener: Listener) => {
      removers.get(listener)?.();
      removers.delete(listener);
    },
  };
}

const interfaceChannel = createChannel();
const deviceChannel = createChannel();
const lockChannel = createChannel();

let windowShape = shape();
/** How the device is held. */
let held = windowShape;
/** How the app is drawn. */
let drawn = windowShape;
let lock: OrientationName = 'UNKNOWN';

function draw(orientation: OrientationName) {
  if (orientation === drawn) return;
  drawn = orientation;
  interfaceChannel.emit(orientation);
}

/** Turns the device, until the window changes its shape. */
export function turnDevice(orientation: OrientationName) {
  if (orientation === held) return;
  held = orientation;
  deviceChannel.emit(orientation);
  if (lock === 'UNKNOWN') draw(orientation);
}

function setLock(orientation: OrientationName) {
  if (orientation !== lock) {
    lock = orientation;
    lockChannel.emit(orientation);
  }
  if (orientation === 'UNKNOWN') draw(held);
  // A desktop window can't be turned: there a lock only keeps what is.
  else if (!device.isTablet) draw(orientation);
}

let { width } = windowSize();

globalThis.window?.addEventListener('resize', () => {
  // The keyboard takes height alone: that is no turn.
  const isKeyboard = windowSize().width === width && isTextField(document.activeElement);
  ({ width } = windowSize());
  if (isKeyboard || shape() === windowShape) return;
  windowShape = shape();
  turnDevice(windowShape);
});

export const Orientation = {
  getOrientation: (callback: Listener) => callback(drawn),
  isLocked: () => lock !== 'UNKNOWN',
  lockToPortrait: recorded('Orientation.lockToPortrait', () => setLock('PORTRAIT')),
  lockToLandscape: recorded('Orientation.lockToLandscape', () => setLock('LANDSCAPE-LEFT')),
  unlockAllOrientations: recorded('Orientation.unlockAllOrientations', () => setLock('UNKNOWN')),
  addOrientationListener: interfaceChannel.add,
  removeOrientationListener: interfaceChannel.remove,
  addDeviceOrientationListener: deviceChannel.add,
  removeDeviceOrientationListener: deviceChannel.remove,
  addLockListener: lockChannel.add,
  removeLockListener: lockChannel.remove,
};
