import './mediaVolume.css';
import { recordedInterface } from '../deviceHooks';
import { createListeners } from '../listeners';
import { getDeviceText } from '../texts';

/** A page can't set the phone's volume: this is that of all our videos. */
let volume = 1;
const listeners = createListeners<[volume: number]>();

export const getVolume = () => volume;
export const onVolumeChange = listeners.add;

function change(value: number) {
  volume = Math.min(1, Math.max(0, value));
  listeners.emit(volume);
}

const shownFor = 3000;
let hide = () => {};

/** The slider that a phone shows for a moment when its volume changes. */
function showSlider() {
  hide();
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

  let timer = setTimeout(() => hide(), shownFor);
  hide = () => {
    clearTimeout(timer);
    layer.remove();
  };
  slider.addEventListener('input', () => {
    change(Number(slider.value));
    clearTimeout(timer);
    timer = setTimeout(() => hide(), shownFor);
  });
}

export const MediaVolume = recordedInterface('MediaVolume', {
  set(value: number, { showUI }: { type?: 'music'; playSound?: boolean; showUI?: boolean } = {}) {
    change(value);
    if (showUI) showSlider();
  },
});
