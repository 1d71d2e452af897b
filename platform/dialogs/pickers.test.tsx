/*
 * Renders the time picker, the time field and the option list, and checks which values reach their
 * callbacks. Changes are compared as whole call lists, so a missing or repeated report fails too.
 * Back presses and handle calls are wrapped in `act`, so React has applied their state changes
 * before the next check.
 */
import { createRef } from 'react';
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { describe, expect, test, vi } from 'vitest';
import { fillField } from '../../tools/fillField';
import { pressBack } from '../reactNative/backHandler';
import { DateTimePicker } from './dateTimePicker';
import { Picker, type PickerHandle } from './picker';
import { TimeField } from './timeField';

const user = userEvent.setup();
/**
 * Months count from 0, so this is 5 March 2026. The 30 seconds show that a chosen time starts at a
 * full minute.
 */
const initialTime = new Date(2026, 2, 5, 7, 5, 30);
const typeTime = (time: string) => fillField(screen.getByLabelText('Time'), time);

describe('DateTimePicker', () => {
  // Enter in the input submits the form, just as the OK button does.
  test.each([
    ['the OK button', () => user.click(screen.getByRole('button', { name: 'OK' }))],
    ['Enter', () => user.type(screen.getByLabelText('Time'), '{Enter}')],
  ])('reports the chosen time once when confirmed by %s', async (_, confirm) => {
    const onChange = vi.fn();
    render(<DateTimePicker mode="time" value={initialTime} onChange={onChange} />);
    await typeTime('21:40');
    expect(onChange).not.toHaveBeenCalled();
    await confirm();
    // The dialog is gone by now, so this must not add a call without a date.
    act(pressBack);
    expect(onChange.mock.calls).toEqual([[new Date(2026, 2, 5, 21, 40)]]);
  });

  test('calls onChange with undefined when it is dismissed', async () => {
    const onChange = vi.fn();
    render(<DateTimePicker mode="time" value={initialTime} onChange={onChange} />);
    await typeTime('21:40');
    act(pressBack);
    // The typed 21:40 is dropped.
    expect(onChange.mock.calls).toEqual([[undefined]]);
  });
});

describe('TimeField', () => {
  test('only reports complete times that differ from the current one', async () => {
    const onChange = vi.fn();
    render(<TimeField value={initialTime} onChange={onChange} />);
    // An empty input is an incomplete time.
    await typeTime('');
    // Equal to the current time, whose 30 seconds don't count as a difference.
    await typeTime('07:05');
    expect(onChange).not.toHaveBeenCalled();
    await typeTime('08:05');
    expect(onChange.mock.calls).toEqual([[new Date(2026, 2, 5, 8, 5)]]);
  });
});

describe('Picker', () => {
  // Checks that the list starts closed, then opens it through the ref, as a parent would.
  function openPicker() {
    const [onValueChange, onBlur] = [vi.fn(), vi.fn()];
    const ref = createRef<PickerHandle>();
    // The values are the strings "0" and "1", which makes them distinct from the numeric indexes
    // in the reported calls.
    const items = ['Violin', 'Cello'].map((label, index) => ({ label, value: String(index) }));
    render(<Picker ref={ref} items={items} selectedValue="0" onValueChange={onValueChange} onBlur={onBlur} />);
    expect(screen.queryByRole('option')).toBeNull();
    act(() => ref.current?.focus());
    return { onValueChange, onBlur };
  }

  test('reports a tapped option and closes', async () => {
    const { onValueChange, onBlur } = openPicker();
    expect(screen.getByRole('option', { selected: true }).textContent).toBe('Violin');
    await user.click(screen.getByRole('option', { name: 'Cello' }));
    expect(onValueChange.mock.calls).toEqual([['1', 1]]);
    // Choosing an option also closes the list, and that must count as one blur.
    expect(onBlur).toHaveBeenCalledTimes(1);
    await waitFor(() => expect(screen.queryByRole('option')).toBeNull());
  });

  test('reports no choice when it is dismissed', () => {
    const { onValueChange, onBlur } = openPicker();
    act(pressBack);
    expect(onValueChange).not.toHaveBeenCalled();
    expect(onBlur).toHaveBeenCalledTimes(1);
  });
});
