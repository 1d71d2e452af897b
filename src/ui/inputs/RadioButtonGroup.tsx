/*
 * Maps choices to radio rows and selects the one whose key equals `selectedKey`, which the parent
 * holds.
 */
import { RadioButton } from './RadioButton';

export interface RadioChoice {
  /**
   * Must be unique in the group, as it identifies both the React element and the selection.
   */
  key: string;
  title: string;
  disabled?: boolean;
}

interface Props<Choice extends RadioChoice> {
  choices: readonly Choice[];
  selectedKey?: string;
  onSelect?: (choice: Choice) => void;
}

export function RadioButtonGroup<Choice extends RadioChoice>({ choices, selectedKey, onSelect }: Props<Choice>) {
  return choices.map((choice) => (
    <RadioButton
      key={choice.key}
      title={choice.title}
      disabled={choice.disabled}
      selected={choice.key === selectedKey}
      onPress={() => onSelect?.(choice)}
    />
  ));
}
