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

const shape = (): OrientationName => (windowOrientation.isLandscape() ? 'LANDSCAPE-LEFT' : 'PORTRAIT');

function createChannel() {
  const listeners = new Set<Listener>();
  return {
    emit: (orientation: OrientationName) => [...listeners].forEach((listener) => listener(orientation)),
    add: (listener: Listener) => void listeners.add(listener),
    remove: (listener: Listener) => void listeners.delete(listener),
  };
}

const interfaceChannel = createChannel();
const deviceChannel = createChannel();
const lockChannel = createChannel();

/** Orientation in which the device is held. */
let held = shape();
/** Orientation in which the app is displayed. */
let drawn = held;
let lock: OrientationName = 'UNKNOWN';

function draw(orientation: OrientationName) {
  if (orientation === drawn) return;
  drawn = orientation;
  interfaceChannel.emit(orientation);
}

/** Sets how the device is held. Called when the shape of the window changes, and by tests. */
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
  // On a tablet or in a large desktop window, a lock only keeps the current orientation.
  else if (!device.isTablet) draw(orientation);
}

windowOrientation.onTurn(() => turnDevice(shape()));

export const Orientation = {
  getOrientation: (callback: Listener) => callback(drawn),
  isLocked: () => lock !== 'UNKNOWN',
  lockToPortrait: createRecordedMethod('Orientation.lockToPortrait', () => setLock('PORTRAIT')),
  lockToLandscape: createRecordedMethod('Orientation.lockToLandscape', () => setLock('LANDSCAPE-LEFT')),
  unlockAllOrientations: createRecordedMethod('Orientation.unlockAllOrientations', () => setLock('UNKNOWN')),
  addOrientationListener: interfaceChannel.add,
  removeOrientationListener: interfaceChannel.remove,
  addDeviceOrientationListener: deviceChannel.add,
  removeDeviceOrientationListener: deviceChannel.remove,
  addLockListener: lockChannel.add,
  removeLockListener: lockChannel.remove,
};
