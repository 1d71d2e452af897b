import { DateTimePicker } from '@platform';
import { getDateTimePickerModal, hideDateTimePickerModal } from '@/legacy/dateTimePickerModal';
import { useActions, useValues } from '@/store';

interface Props {
  mode?: 'time';
  value: Date;
  /** Without a date when the user has chosen none. */
  onChange: (date?: Date) => void;
  /** Comes before `onChange`. */
  onClose: () => void;
}

/** The phone's own picker: open while it is drawn, until the user has answered. */
export const DateTimePickerComponent = ({ mode = 'time', value, onChange, onClose }: Props) => (
  <DateTimePicker
    testID="Date-Time Picker"
    mode={mode}
    value={value}
    is24Hour
    onChange={(date) => {
      onClose();
      onChange(date);
    }}
  />
);

/** The picker that any feature opens by `showDateTimePickerModal`. */
export function DateTimePickerModal() {
  const [{ isVisible, value, onChange }] = useValues([getDateTimePickerModal]);
  const { hideModal } = useActions({ hideModal: hideDateTimePickerModal });
  return isVisible ? (
    <DateTimePickerComponent value={value} onChange={(date) => date && onChange(date)} onClose={hideModal} />
  ) : null;
}
