/*
 * Lets the user edit a time as text and turns it back into a date on confirmation. The input only
 * changes local state; the form's submission or a cancellation goes through `close`, which hides
 * the dialog and reports the result.
 */
import { useState } from 'react';
import { getDeviceText } from '../texts';
import { Dialog } from './dialog';
import { getDateAtTime, toTimeText } from './timeText';

interface DateTimePickerProps {
  mode: 'time';
  value: Date;
  is24Hour?: boolean;
  testID?: string;
  /** Called once with the chosen time, or without a date if the user cancels. */
  onChange: (date?: Date) => void;
}

/** A dialog to choose a time. It opens when it's mounted. */
export function DateTimePicker({ value, testID, onChange }: DateTimePickerProps) {
  // Read once, on mounting. A later change of `value` doesn't replace what the user has typed.
  const [time, setTime] = useState(() => toTimeText(value));
  const [isOpen, setOpen] = useState(true);

  function close(date?: Date) {
    setOpen(false);
    onChange(date);
  }

  // Nothing sets `isOpen` back to true, so the picker must be mounted again to reopen.
  if (!isOpen) return null;
  return (
    <Dialog kind="time" label={getDeviceText('device.choose_time')} onBack={() => close()}>
      <h2>{getDeviceText('device.choose_time')}</h2>
      <form
        onSubmit={(event) => {
          // Otherwise the browser would submit the form and load a page.
          event.preventDefault();
          // `value` provides the day: 5 March, 07:05:30 with "21:40" becomes 5 March, 21:40:00.
          close(getDateAtTime(value, time));
        }}
      >
        <input
          type="time"
          aria-label={getDeviceText('device.time')}
          data-testid={testID}
          value={time}
          onChange={(event) => setTime(event.target.value)}
        />
        <div className="device-buttons">
          <button type="button" data-style="cancel" data-testid="device-time-cancel" onClick={() => close()}>
            {getDeviceText('device.cancel')}
          </button>
          <button type="submit" data-testid="device-time-ok" disabled={!time}>
            {getDeviceText('device.ok')}
          </button>
        </div>
      </form>
    </Dialog>
  );
}
