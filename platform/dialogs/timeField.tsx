import './timeWheel.css';
import { useState } from 'react';
import { getDeviceText } from '../texts';
import { getDateAtTime, toTimeText } from './timeText';

interface TimeFieldProps {
  value: Date;
  onChange: (date: Date) => void;
}

/** A time field within the page. Only reports complete times that differ from `value`. */
export function TimeField({ value, onChange }: TimeFieldProps) {
  const current = toTimeText(value);
  /** Whether a part of the time is missing. The field then keeps what the user has typed. */
  const [isIncomplete, setIncomplete] = useState(false);

  function change(text: string) {
    setIncomplete(!text);
    if (text && text !== current) onChange(getDateAtTime(value, text));
  }

  return (
    <input
      type="time"
      aria-label={getDeviceText('device.time')}
      className="device-time-wheel"
      value={isIncomplete ? '' : current}
      onChange={(event) => change(event.target.value)}
      onBlur={() => setIncomplete(false)}
    />
  );
}
