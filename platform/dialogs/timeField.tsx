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
  const currentText = toTimeText(value);
  /** Whether a part of the time is missing. The field then keeps what the user has typed. */
  const [isIncomplete, setIncomplete] = useState(false);

  function handleChange(text: string) {
    setIncomplete(!text);
    if (text && text !== currentText) onChange(getDateAtTime(value, text));
  }

  return (
    <input
      type="time"
      aria-label={getDeviceText('device.time')}
      className="device-time-wheel"
      value={isIncomplete ? '' : currentText}
      onChange={(event) => handleChange(event.target.value)}
      onBlur={() => setIncomplete(false)}
    />
  );
}
