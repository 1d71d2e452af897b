/*
 * Tests the inputs through the DOM: elements are found by role, placeholder, text or tag, and the
 * assertions look at computed styles, focus and callbacks. `user` performs whole clicks including
 * the focus, while `fireEvent` sends single events where a test has to separate them, such as
 * pressing and releasing the mouse. The sliders keep a fixed `value`, so reported values don't
 * come back as props.
 */
import { createEvent, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { describe, expect, test, vi } from 'vitest';
import { colors } from '../tokens/colors';
import { InputWithIcon } from './InputWithIcon';
import { RadioButtonGroup } from './RadioButtonGroup';
import { Slider } from './Slider';

const user = userEvent.setup();

/** Converts a hex color to the format of computed styles. */
const toRgba = (hex: string) =>
  `rgba(${[1, 3, 5].map((index) => parseInt(hex.slice(index, index + 2), 16)).join(', ')}, 1.00)`;

describe('InputWithIcon', () => {
  // These must be hex colors with six digits, because `toRgba` reads the pairs at 1, 3 and 5:
  // `#D2D6DC` becomes `rgba(210, 214, 220, 1.00)`.
  const [grey, blue, red] = ['#D2D6DC', colors.blue600, colors.error];
  test.each([
    ['borderColor, and in blue when focused', { borderColor: grey }, grey, blue],
    ['the error color, even when focused', { borderColor: grey, error: true }, red, red],
  ])('has a border in %s', async (_case, props, restingColor, focusedColor) => {
    const { container } = render(<InputWithIcon placeholder="Email" {...props} />);
    // Reads the box around the field, as the field's own border is transparent. It's a function
    // because the color has to be read again after the click.
    const getBorderColor = () => getComputedStyle(container.firstElementChild!).borderTopColor;
    expect(getBorderColor()).toBe(toRgba(restingColor));
    await user.click(screen.getByPlaceholderText('Email'));
    expect(getBorderColor()).toBe(toRgba(focusedColor));
  });
});

describe('RadioButtonGroup', () => {
  test('calls onSelect with the whole selected choice, even if it is disabled', async () => {
    const choices = [
      { key: 'vertical', title: 'Vertical' },
      { key: 'horizontal', title: 'Horizontal', disabled: true },
    ];
    const onSelect = vi.fn();
    render(<RadioButtonGroup choices={choices} selectedKey="vertical" onSelect={onSelect} />);
    // The checked row follows from `selectedKey` alone. The click below doesn't move it, as no new
    // key is passed.
    expect(screen.getByRole('radio', { checked: true }).textContent).toBe('Vertical');
    await user.click(screen.getByRole('radio', { name: 'Horizontal' }));
    expect(onSelect).toHaveBeenCalledExactlyOnceWith(choices[1]);
  });
});

describe('Slider', () => {
  test('reports a value from a key or screen reader like the end of a drag', () => {
    const [onValueChange, onSlidingComplete] = [vi.fn(), vi.fn()];
    const props = { minimumValue: 0.2, maximumValue: 2, onValueChange, onSlidingComplete };
    render(<Slider aria-label="Tempo" value={1.1} {...props} />);
    fireEvent.input(screen.getByRole('slider', { name: 'Tempo' }), { target: { value: 1.2 } });
    expect(onValueChange).toHaveBeenCalledExactlyOnceWith(1.2);
    expect(onSlidingComplete).toHaveBeenCalledExactlyOnceWith(1.2);
  });

  test('follows both "input" and "change" events, but reports each value once', () => {
    const onValueChange = vi.fn();
    render(<Slider value={0.5} minimumValue={0} maximumValue={1} onValueChange={onValueChange} />);
    const slider = screen.getByRole('slider');
    fireEvent.input(slider, { target: { value: 0.6 } });
    // This event brings no new value, so it must not lead to a second call.
    fireEvent(slider, createEvent.change(slider));
    expect(onValueChange.mock.calls).toEqual([[0.6]]);
    // A new value has to be reported even if no "input" event came before the "change" event.
    fireEvent(slider, createEvent.change(slider, { target: { value: 0.7 } }));
    expect(onValueChange.mock.calls).toEqual([[0.6], [0.7]]);
  });

  test('reports the value of a tap even without `onSlidingComplete`', () => {
    const onValueChange = vi.fn();
    const { container } = render(<Slider value={1} minimumValue={0} maximumValue={2} onValueChange={onValueChange} />);
    const label = container.querySelector('label')!;
    // The press only grabs the slider without reporting. The release then calls `slideTo`, which
    // makes the one expected call. Just the number of calls is checked, not the value.
    fireEvent.mouseDown(label);
    fireEvent.mouseUp(label);
    expect(onValueChange).toHaveBeenCalledOnce();
  });

  test('has the focus as soon as the mouse is pressed, even if it is released elsewhere', () => {
    const { container } = render(<Slider value={1} minimumValue={0} maximumValue={2} />);
    fireEvent.mouseDown(container.querySelector('label')!);
    // Released on the container, outside the slider, so the focus has to come from the press.
    fireEvent.mouseUp(container);
    expect(screen.getByRole('slider').matches(':focus')).toBe(true);
  });

  test('only shows its labels if both are set', () => {
    const props = { value: 1, minimumValue: 0, maximumValue: 2, minimumValueLabel: 'slow' };
    // An empty string counts as not set, so the other label has to be missing as well.
    const { rerender } = render(<Slider {...props} maximumValueLabel="" />);
    expect(screen.queryByText('slow')).toBeNull();
    rerender(<Slider {...props} maximumValueLabel="fast" />);
    expect(screen.getByText('slow')).toBeTruthy();
  });
});
