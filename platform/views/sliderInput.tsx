import './sliderInput.css';
import { type ChangeEvent, type MouseEvent, useId } from 'react';
import { giveFocus } from '../keyboard/giveFocus';
import { isTextField } from '../reactNative/textFields';

interface Props {
  value: number;
  minimumValue: number;
  maximumValue: number;
  /** Distance between two values. TalkBack moves by 5 % of the range instead if there are 40 steps or more. */
  step: number;
  disabled?: boolean;
  onValueChange: (value: number) => void;
  'aria-label'?: string;
  'aria-valuetext'?: string;
}

/**
 * Focuses the slider, unless the user is typing. By default, the browser would do so after a click, but not after a
 * drag that ends elsewhere, and a drag would select text.
 */
function handleLabelPress(event: MouseEvent<HTMLLabelElement>) {
  event.preventDefault();
  if (!isTextField(document.activeElement)) giveFocus(event.currentTarget.control!);
}

/** Keeps a screen reader's double tap from moving the slider to its middle. */
function ignoreMouse(event: MouseEvent) {
  event.preventDefault();
  event.stopPropagation();
}

/**
 * An invisible native slider for keys and screen readers, on top of the one that the parent draws. TalkBack can't move
 * any other kind. Fingers and mice only reach the label, and with it the parent.
 */
export function SliderInput({ minimumValue, maximumValue, onValueChange, ...props }: Props) {
  const id = useId();
  function handleChange({ currentTarget: input }: ChangeEvent<HTMLInputElement>) {
    const newValue = input.valueAsNumber;
    // React also calls this if the browser has rounded `value` to a whole step. So compare with the rounded value.
    input.value = String(props.value);
    if (input.valueAsNumber !== newValue) onValueChange(newValue);
  }
  return (
    <>
      {/* Lets screen readers find the slider by touch. */}
      <label
        htmlFor={id}
        role="none"
        className="device-slider"
        onMouseDown={handleLabelPress}
        onClick={handleLabelPress}
      />
      <input
        {...props}
        type="range"
        id={id}
        className="device-slider"
        min={minimumValue}
        max={maximumValue}
        onChange={handleChange}
        onMouseDown={ignoreMouse}
      />
    </>
  );
}
