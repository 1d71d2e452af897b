/*
 * Shows options in a dialog that its parent opens and closes through a ref. Choosing an option,
 * going back and the handle's `blur` all end in the same `blur` function, so `onBlur` is reported
 * in one place.
 */
import { useImperativeHandle, useState, type Ref } from 'react';
import { getDeviceText } from '../texts';
import { Dialog } from './dialog';

interface PickerItem {
  label: string;
  /**
   * Also the React key, so it must be unique in the list.
   */
  value: string;
}

export interface PickerHandle {
  /** Opens the list. */
  focus(): void;
  /** Closes the list. */
  blur(): void;
}

interface PickerProps {
  items: PickerItem[];
  /**
   * Only marks an option. The picker doesn't store a choice, so the parent must update this.
   */
  selectedValue?: string;
  enabled?: boolean;
  onValueChange?: (value: string, index: number) => void;
  onFocus?: () => void;
  onBlur?: () => void;
  ref?: Ref<PickerHandle>;
}

/** A list of options in a dialog. It's closed until `focus` is called. */
export function Picker({ items, selectedValue, enabled = true, onValueChange, onFocus, onBlur, ref }: PickerProps) {
  const [isOpen, setOpen] = useState(false);

  function focus() {
    if (isOpen || !enabled) return;
    setOpen(true);
    onFocus?.();
  }
  function blur() {
    // Keeps `onBlur` from being called for a list that isn't open.
    if (!isOpen) return;
    setOpen(false);
    onBlur?.();
  }
  // Without a dependency list, the handle is renewed on each render. A handle kept from the first
  // render would see `isOpen` as false forever, and its `blur` would do nothing.
  useImperativeHandle(ref, () => ({ focus, blur }));

  if (!isOpen) return null;
  return (
    <Dialog kind="picker" label={getDeviceText('device.choose')} onBack={blur}>
      <div role="listbox" aria-label={getDeviceText('device.choices')} className="device-rows">
        {items.map(({ label, value }, index) => (
          <button
            key={value}
            type="button"
            role="option"
            aria-selected={value === selectedValue}
            data-testid={`device-picker-${value}`}
            onClick={() => {
              // The choice is reported before `onBlur`, even if the option was already selected.
              onValueChange?.(value, index);
              blur();
            }}
          >
            {label}
          </button>
        ))}
      </div>
    </Dialog>
  );
}
