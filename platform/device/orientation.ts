import { recordedMethod } from '../deviceHooks';
import { createListeners } from '../listeners';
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

const shape = (): OrientationName => (windowOrientation.isLandscape() ? 'LANDSCAPE-LEFT' : 'PORTRAIT');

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

/** How the device is held. */
let held = shape();
/** How the app is drawn. */
let drawn = held;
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

windowOrientation.onTurn(() => turnDevice(shape()));

export const Orientation = {
  getOrientation: (callback: Listener) => callback(drawn),
  isLocked: () => lock !== 'UNKNOWN',
  lockToPortrait: recordedMethod('Orientation.lockToPortrait', () => setLock('PORTRAIT')),
  lockToLandscape: recordedMethod('Orientation.lockToLandscape', () => setLock('LANDSCAPE-LEFT')),
  unlockAllOrientations: recordedMethod('Orientation.unlockAllOrientations', () => setLock('UNKNOWN')),
  addOrientationListener: interfaceChannel.add,
  removeOrientationListener: interfaceChannel.remove,
  addDeviceOrientationListener: deviceChannel.add,
  removeDeviceOrientationListener: deviceChannel.remove,
  addLockListener: lockChannel.add,
  removeLockListener: lockChannel.remove,
};
