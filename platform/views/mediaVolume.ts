import './mediaVolume.css';
import { isIosBrowser } from '../device/isIosBrowser';
import { createRecordedInterface } from '../deviceHooks';
import { createListeners } from '../listeners';
import { getDeviceText } from '../texts';

/** Volume of all videos in the app, from 0 to 1. A web page can't change the phone's volume. */
let volume = 1;
const listeners = createListeners<[volume: number]>();

export const getVolume = () => volume;
export const onVolumeChange = listeners.add;

function setVolume(value: number) {
  volume = Math.min(1, Math.max(0, value));
  listeners.emit(volume);
}

const hideDelay = 3000;
let hideSlider = () => {};

/** Shows a volume slider for a moment, as phones do when the volume changes. */
function showSlider() {
  hideSlider();
  const layer = document.createElement('div');
  layer.className = 'device-volume';
  layer.dataset['testid'] = 'device-volume';
  layer.popover = 'manual';
  const slider = document.createElement('input');
  Object.assign(slider, {
    type: 'range',
    max: '1',
    step: '0.01',
    ariaLabel: getDeviceText('device.volume'),
    value: String(volume),
  });
  layer.append(slider);
  document.body.append(layer);
  layer.showPopover?.();

  let hideTimer = setTimeout(() => hideSlider(), hideDelay);
  hideSlider = () => {
    clearTimeout(hideTimer);
    layer.remove();
  };
  slider.addEventListener('input', () => {
    setVolume(Number(slider.value));
    clearTimeout(hideTimer);
    hideTimer = setTimeout(() => hideSlider(), hideDelay);
  });
}

export const MediaVolume = createRecordedInterface('MediaVolume', {
  set(value: number, { showUI }: { type?: 'music'; playSound?: boolean; showUI?: boolean } = {}) {
    setVolume(value);
    // On iPhones and iPads, only the buttons of the device change the volume.
    if (showUI && !isIosBrowser()) showSlider();
  },
});
