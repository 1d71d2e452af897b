import { DateTimePicker } from '@platform';
import { getDateTimePickerModalState, hideDateTimePickerModal } from '@/legacy/dateTimePickerModal';
import { useActions, useValues } from '@/store';

interface Props {
  mode?: 'time';
  value: Date;
  /** Called without a date if the user cancels. */
  onChange: (date?: Date) => void;
  /** Called before `onChange`, even if the user cancels. */
  onClose: () => void;
}

/** The phone's own time picker. It opens when it's mounted. */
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

/** The app-wide time picker, which `showDateTimePickerModal` opens. */
export function DateTimePickerModal() {
  const [{ isVisible, value, onChange }] = useValues([getDateTimePickerModalState]);
  const { hideModal } = useActions({ hideModal: hideDateTimePickerModal });
  return isVisible ? (
    <DateTimePickerComponent value={value} onChange={(date) => date && onChange(date)} onClose={hideModal} />
  ) : null;
}
