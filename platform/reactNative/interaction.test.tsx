import { useState } from 'react';
import {
  BackHandler,
  FlatList,
  Keyboard,
  Modal,
  Pressable,
  ScrollView,
  Switch,
  Text,
  TextInput,
  View,
} from 'react-native';
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { HardwareKeys } from '../device/hardwareKeys';
import { clearCalls, getCalls } from '../deviceHooks';
import { onDialogBackPress, pressBack } from './backHandler';

afterEach(() => void vi.useRealTimers());

test('the back key does one step: the dialog, the topmost modal, then the latest handler that wants it', async () => {
  const steps: string[] = [];
  const step = (name: string, result?: boolean) => () => {
    steps.push(name);
    return result;
  };
  const navigation = BackHandler.addEventListener('hardwareBackPress', step('navigation', true));
  const passing = BackHandler.addEventListener('hardwareBackPress', step('passes', false));
  const modals = render(
    <>
      <Modal onRequestClose={step('lower')} />
      <Modal onRequestClose={step('upper')} />
      <Modal visible={false} onRequestClose={step('hidden')} />
    </>,
  );
  const closeDialog = onDialogBackPress(step('dialog'));

  await userEvent.keyboard('{Escape}');
  closeDialog();
  await userEvent.keyboard('{Escape}');
  modals.unmount();
  pressBack();
  expect(steps).toEqual(['dialog', 'upper', 'passes', 'navigation']);

  // Nobody wants it: a phone leaves the app, a page can't.
  navigation.remove();
  pressBack();
  expect(getCalls().at(-1)?.api).toBe('BackHandler.exitApp');
  passing.remove();
});

test('Escape in a text field leaves the field, and only the next one is the back key', async () => {
  const onBack = vi.fn();
  render(
    <Modal onRequestClose={onBack}>
      <TextInput defaultValue="Encores" />
    </Modal>,
  );
  const field = screen.getByRole<HTMLInputElement>('textbox');
  await userEvent.click(field);
  await userEvent.keyboard('{Escape}');
  expect([document.activeElement === field, field.value, onBack.mock.calls.length]).toEqual([false, 'Encores', 0]);
  await userEvent.keyboard('{Escape}');
  expect(onBack).toHaveBeenCalledOnce();
});

test('Escape that is held to leave the browser’s full screen is not the back key', async () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const onBack = vi.fn();
  render(<Modal onRequestClose={onBack} />);
  await userEvent.keyboard('{Escape>}');
  vi.advanceTimersByTime(1500);
  await userEvent.keyboard('{/Escape}');
  vi.useRealTimers();
  expect(onBack).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  expect(onBack).toHaveBeenCalledOnce();
});

test('the browser’s Back button closes more than was pressed, and leaves the page when nothing is left', async () => {
  const steps: string[] = [];
  const names = ['score', 'sheet', 'tip', 'question'];
  for (const name of names) {
    const close = onDialogBackPress(() => {
      steps.push(name);
      close();
    });
  }
  await userEvent.keyboard('{Enter}');
  for (const step of names.toReversed()) {
    history.back();
    await vi.waitFor(() => expect(steps.at(-1)).toBe(step));
  }

  await userEvent.keyboard('{Enter}{Enter}{Enter}{Enter}');
  clearCalls();
  history.back();
  await vi.waitFor(() => expect(history.state).toMatchObject({ at: 0 }));
  // The page's own way down is no press.
  expect(getCalls()).toMatchObject([{ api: 'BackHandler.exitApp' }]);
});

test('hardware keys have Android codes; a field and a slider keep those they need', async () => {
  const [before, onKey] = [vi.fn(), vi.fn()];
  HardwareKeys.onKeyUp(before);
  HardwareKeys.onKeyUp(({ keyCode }) => onKey(keyCode));
  await userEvent.keyboard('{ArrowRight}{PageDown} a9{F5}{Escape}');
  expect(onKey.mock.calls.flat()).toEqual([22, 93, 62, 29, 16, 0]);
  expect(before).not.toHaveBeenCalled();

  render(<TextInput defaultValue="" accessibilityLabel="Name" />);
  await userEvent.type(screen.getByRole('textbox'), 'ab{ArrowLeft}{ArrowRight}{ArrowRight}{PageDown}');
  expect(onKey.mock.calls.flat().slice(6)).toEqual([22, 93]);

  render(<View role="slider" tabIndex={0} />);
  screen.getByRole('slider').focus();
  await userEvent.keyboard('{ArrowRight}{PageDown}');
  expect(onKey.mock.calls.flat().slice(8)).toEqual([93]);
  HardwareKeys.removeKeyUp();
});

test('a form that fills itself in, with keys that have no name, presses none', () => {
  const hear = vi.fn();
  HardwareKeys.onKeyUp(hear);
  render(<TextInput />);
  for (const type of ['keydown', 'keyup'])
    screen.getByRole('textbox').dispatchEvent(new Event(type, { bubbles: true }));
  expect(hear).not.toHaveBeenCalled();
  HardwareKeys.removeKeyUp();
});

test.each([
  ['as browsers tell', { isComposing: true }],
  ['as Safari tells', { keyCode: 229 }],
])('a key that chooses among the letters to write does nothing else, %s', async (_how, composing) => {
  const [press, hear] = [vi.fn(), vi.fn()];
  HardwareKeys.onKeyUp(hear);
  render(<TextInput defaultValue="かき" onKeyPress={press} />);
  const field = screen.getByRole('textbox');
  await userEvent.click(field);
  const key = { key: 'ArrowRight', code: 'ArrowRight' };
  fireEvent.keyDown(field, { ...key, ...composing });
  fireEvent.keyUp(field, key);
  expect([press.mock.calls.length, hear.mock.calls.length]).toEqual([0, 0]);
  fireEvent.keyDown(field, key);
  fireEvent.keyUp(field, key);
  expect([press.mock.calls.length, hear.mock.calls.length]).toEqual([1, 1]);
  HardwareKeys.removeKeyUp();
});

test('a key with a use presses only a button that the keyboard has come to, and sends what is written in a field', async () => {
  const [hear, press, send] = [vi.fn(), vi.fn(), vi.fn()];
  HardwareKeys.onKeyUp(hear, ({ keyCode }) => keyCode === 66);
  render(
    <>
      <Pressable role="button" onPress={press} />
      <TextInput onSubmitEditing={send} />
    </>,
  );
  const button = screen.getByRole('button');
  await userEvent.click(button);
  await userEvent.keyboard('{Enter}');
  button.blur();
  await userEvent.keyboard('{Escape}');
  button.focus(); // as a sheet does that closes
  await userEvent.keyboard('{Enter}');
  expect([hear.mock.calls.length, press.mock.calls.length]).toEqual([2, 1]);
  await userEvent.keyboard('{Tab}{Shift>}{Tab}{/Shift}{Enter}');
  expect(press).toHaveBeenCalledTimes(2);

  await userEvent.type(screen.getByRole('textbox'), 'a{Enter}');
  expect(send).toHaveBeenCalledOnce();
  HardwareKeys.removeKeyUp();
});

test('a key that was let go elsewhere presses a button again afterwards', async () => {
  const press = vi.fn();
  render(<Pressable role="button" onPress={press} />);
  HardwareKeys.onKeyUp(vi.fn(), () => true);
  await userEvent.keyboard('[Space>]');
  HardwareKeys.removeKeyUp();
  screen.getByRole('button').focus();
  await userEvent.keyboard('[Space]');
  expect(press).toHaveBeenCalledOnce();
});

test('the keyboard comes with the focus and leaves a moment after it', () => {
  vi.useFakeTimers();
  const events: string[] = [];
  Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => events.push(`shown ${endCoordinates.height}`));
  Keyboard.addListener('keyboardDidHide', () => events.push('hidden'));
  render(<TextInput />);
  const field = screen.getByRole('textbox');

  fireEvent.focusIn(field);
  fireEvent.focusOut(field);
  expect(events).toEqual(['shown 0']);
  vi.advanceTimersByTime(250);
  expect(events).toEqual(['shown 0', 'hidden']);
});

test('in a window that is left, the keyboard stays as long as its field has the focus', () => {
  vi.useFakeTimers();
  const hidden = vi.fn();
  Keyboard.addListener('keyboardDidHide', hidden);
  render(<TextInput />);
  const field = screen.getByRole('textbox');
  field.focus();
  // The browser says so though the field is still the active one.
  fireEvent.focusOut(field);
  vi.advanceTimersByTime(250);
  expect(hidden).not.toHaveBeenCalled();
  cleanup();
  fireEvent.focus(window);
  expect(hidden).toHaveBeenCalledOnce();
});

test('a press on a field or a switch is its own, and one beside them reaches what lies around', async () => {
  const [pressIn, turn] = [vi.fn(), vi.fn()];
  render(
    <Pressable testID="form" onPressIn={pressIn} onPress={Keyboard.dismiss}>
      <TextInput />
      <Switch onValueChange={turn} />
    </Pressable>,
  );
  const field = screen.getByRole<HTMLInputElement>('textbox');
  await userEvent.click(field);
  await userEvent.keyboard('Clara');
  expect(field.value).toBe('Clara');
  await userEvent.click(screen.getByRole('switch'));
  expect(turn).toHaveBeenCalledWith(true);
  expect(pressIn).not.toHaveBeenCalled();

  await userEvent.click(field);
  await userEvent.click(screen.getByTestId('form'));
  expect(pressIn).toHaveBeenCalledOnce();
  expect(document.activeElement).not.toBe(field);
});

test('whoever has emptied a field with its own button goes on typing there', async () => {
  function Search() {
    const [term, setTerm] = useState('');
    return (
      <View>
        <View>
          <TextInput value={term} onChangeText={setTerm} />
        </View>
        {!!term && <Pressable role="button" onPress={() => setTerm('')} />}
      </View>
    );
  }
  render(<Search />);
  await userEvent.click(screen.getByRole('textbox'));
  await userEvent.keyboard('Bach');
  await userEvent.click(screen.getByRole('button'));
  await userEvent.keyboard('Chopin');
  expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('Chopin');
});

/** Suggestions that are there only while the field has the focus. */
function Search({ onChoose }: { onChoose: () => void }) {
  const [isFocused, setFocused] = useState(false);
  return (
    <ScrollView testID="view" keyboardShouldPersistTaps="handled">
      <TextInput onFocus={() => setFocused(true)} onBlur={() => setFocused(false)} />
      {isFocused && (
        <Pressable role="option" onPress={onChoose}>
          <Text>Nocturne</Text>
        </Pressable>
      )}
    </ScrollView>
  );
}

test('a button beside the focused field leaves it the focus, and a press beside both takes it', async () => {
  const onChoose = vi.fn();
  render(<Search onChoose={onChoose} />);
  await userEvent.click(screen.getByRole('textbox'));
  await userEvent.click(screen.getByRole('option'));
  expect(onChoose).toHaveBeenCalledOnce();

  expect(screen.queryByRole('option')).not.toBeNull();
  await userEvent.click(screen.getByTestId('view'));
  expect(screen.queryByRole('option')).toBeNull();
});

test('a list is refreshed by its button or by pulling it down, and says when it moves', () => {
  vi.useFakeTimers();
  const onRefresh = vi.fn();
  const moves: string[] = [];
  const list = (refreshing: boolean) => (
    <FlatList
      testID="list"
      data={['Prelude']}
      renderItem={({ item }) => <Text>{item}</Text>}
      refreshing={refreshing}
      onRefresh={onRefresh}
      onMomentumScrollBegin={() => moves.push('begin')}
      onMomentumScrollEnd={() => moves.push('end')}
    />
  );
  const { rerender } = render(list(false));
  fireEvent.click(screen.getByRole('button', { name: 'Refresh' }));

  const row = screen.getByText('Prelude');
  const pull = (distance: number) => {
    const finger = (clientY: number) => [
      { identifier: 1, target: row, clientX: 50, clientY, pageX: 50, pageY: clientY },
    ];
    fireEvent.touchStart(row, { touches: finger(100), changedTouches: finger(100) });
    fireEvent.touchMove(row, { touches: finger(100 + distance), changedTouches: finger(100 + distance) });
    fireEvent.touchEnd(row, { touches: [], changedTouches: finger(100 + distance) });
  };
  pull(30);
  expect(onRefresh).toHaveBeenCalledTimes(1);
  pull(120);
  expect(onRefresh).toHaveBeenCalledTimes(2);
  rerender(list(true));
  pull(120);
  expect(onRefresh).toHaveBeenCalledTimes(2);

  fireEvent.scroll(screen.getByTestId('list'));
  fireEvent.scroll(screen.getByTestId('list'));
  expect(moves).toEqual(['begin']);
  vi.advanceTimersByTime(150);
  expect(moves).toEqual(['begin', 'end']);
  vi.useRealTimers();
});

test.each(['checkbox', 'radio', 'button'] as const)('the space bar presses a %s once', async (role) => {
  const onPress = vi.fn();
  render(<Pressable role={role} onPress={onPress} />);
  screen.getByRole(role).focus();
  await userEvent.keyboard(' ');
  expect(onPress).toHaveBeenCalledOnce();
});

test('a tab that an earlier version has left open counts its steps from there', async () => {
  history.replaceState('guard', '');
  vi.resetModules();
  await import('./backHandler');
  expect(history.state).toMatchObject({ at: 1 });
});
