/*
 * Checks how keys, clicks, touches, focus changes and the browser's history turn into back
 * presses, key codes, keyboard events and presses on controls. The tests send DOM events through
 * userEvent, fireEvent or the history, then compare the recorded calls with the expected ones.
 * Back handlers, the hardware key listener and the history live outside the rendered elements, so
 * unmounting doesn't reset them and one left behind can affect a later test. Time limits are
 * tested by advancing fake timers.
 */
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
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { HardwareKeys } from '../device/hardwareKeys';
import { clearDeviceCalls, getDeviceCalls } from '../deviceHooks';
import { onDialogBackPress, pressBack } from './backHandler';

// Also runs after a failed test, so that its fake timers can't stall the next one.
afterEach(() => void vi.useRealTimers());

// The order of the recorded names is the priority. The hidden modal must never appear among them,
// although it is rendered last.
test('back presses go to the dialog, then the top modal, then the newest handler that accepts them', async () => {
  const calls: string[] = [];
  const createHandler = (name: string, result?: boolean) => () => {
    calls.push(name);
    return result;
  };
  // Handlers are asked from newest to oldest until one returns true. "passes" returns false, so
  // "navigation" gets the same press.
  const navigationSubscription = BackHandler.addEventListener('hardwareBackPress', createHandler('navigation', true));
  const passingSubscription = BackHandler.addEventListener('hardwareBackPress', createHandler('passes', false));
  const modals = render(
    <>
      <Modal onRequestClose={createHandler('lower')} />
      <Modal onRequestClose={createHandler('upper')} />
      <Modal visible={false} onRequestClose={createHandler('hidden')} />
    </>,
  );
  const closeDialog = onDialogBackPress(createHandler('dialog'));

  // The dialog takes the first Escape although two modals are open. Once it is closed, the second
  // one reaches only the upper modal.
  await userEvent.keyboard('{Escape}');
  closeDialog();
  await userEvent.keyboard('{Escape}');
  modals.unmount();
  pressBack();
  expect(calls).toEqual(['dialog', 'upper', 'passes', 'navigation']);

  // If no handler accepts the press, a phone exits the app. A page can't do that, so the call is only recorded.
  navigationSubscription.remove();
  // Only the handler that returns false is left, so nothing accepts this press.
  pressBack();
  expect(getDeviceCalls().at(-1)?.api).toBe('BackHandler.exitApp');
  passingSubscription.remove();
});

// The first Escape must leave the modal open and the text unchanged. Only when the field no longer
// has the focus does the key count as a back press.
test('Escape in a text field only removes the focus, and the next Escape goes back', async () => {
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

test('holding Escape to exit the browser’s full screen doesn’t go back', async () => {
  // Only the clock is faked. With fake timeouts, userEvent would wait forever between its own
  // steps.
  vi.useFakeTimers({ toFake: ['performance'] });
  const onBack = vi.fn();
  render(<Modal onRequestClose={onBack} />);
  // The ">" keeps the key down until the matching "{/Escape}", so the press lasts 1500 ms on the
  // faked clock. Whether it goes back can thus only be decided on release.
  await userEvent.keyboard('{Escape>}');
  vi.advanceTimersByTime(1500);
  await userEvent.keyboard('{/Escape}');
  vi.useRealTimers();
  expect(onBack).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  expect(onBack).toHaveBeenCalledOnce();
});

// Each dialog takes one step back, from the newest to the oldest, so "question" closes first and
// "score" last.
test('the browser’s back button closes all dialogs, even those that opened without a press, then exits the app', async () => {
  const closedDialogs: string[] = [];
  const dialogNames = ['score', 'sheet', 'tip', 'question'];
  for (const name of dialogNames) {
    // The handler has to remove itself, or the next step back would reach the same dialog again.
    // It can use `close` because it runs only after the assignment.
    const close = onDialogBackPress(() => {
      closedDialogs.push(name);
      close();
    });
  }
  // One key press after all four dialogs have opened has to be enough for four steps back.
  await userEvent.keyboard('{Enter}');
  for (const name of dialogNames.toReversed()) {
    history.back();
    // history.back() only starts the navigation, so the result has to be awaited before the next
    // step.
    await vi.waitFor(() => expect(closedDialogs.at(-1)).toBe(name));
  }

  // Several presses without any dialog must not mean that the user has to go back several times to
  // exit.
  await userEvent.keyboard('{Enter}{Enter}{Enter}{Enter}');
  clearDeviceCalls();
  history.back();
  // Position 0 is reached only when the remaining entries have been skipped. Checking the calls
  // earlier could miss a second exit.
  await vi.waitFor(() => expect(history.state).toMatchObject({ at: 0 }));
  // Skipping the remaining history entries doesn't count as another press.
  expect(getDeviceCalls()).toMatchObject([{ api: 'BackHandler.exitApp' }]);
});

test('keys are reported with their Android codes, except those that the browser, a text field or a slider needs', async () => {
  const [previousListener, onKey] = [vi.fn(), vi.fn()];
  // There is only one listener at a time: the second registration replaces the first, which must
  // stay silent.
  HardwareKeys.onKeyUp(previousListener);
  HardwareKeys.onKeyUp(({ keyCode }) => onKey(keyCode));
  await userEvent.keyboard('{ArrowRight}{PageDown} a9{F5}{Escape}{Alt>}{ArrowLeft}{/Alt}{Control>}p{/Control}');
  // The right arrow gives 22, Page Down 93, the space bar 62, "a" 29 and "9" 16. Neither 21 for
  // the left arrow nor 44 for "p" appears, because with Alt or Control they are browser shortcuts.
  expect(onKey.mock.calls.flat()).toEqual([22, 93, 62, 29, 16, 0]);
  expect(previousListener).not.toHaveBeenCalled();

  render(<TextInput defaultValue="" accessibilityLabel="Name" />);
  // After "ab" the caret is at 2. The left arrow moves it to 1 and the first right arrow back to
  // 2, so the field uses both. The second right arrow can't move it and is reported as 22,
  // followed by 93 for Page Down.
  await userEvent.type(screen.getByRole('textbox'), 'ab{ArrowLeft}{ArrowRight}{ArrowRight}{PageDown}');
  expect(onKey.mock.calls.flat().slice(6)).toEqual([22, 93]);

  render(<input type="range" />);
  for (const key of ['ArrowRight', 'PageDown']) {
    // A slider changes its value with the right arrow, so only Page Down is reported. The slice
    // skips the six and two codes from before.
    fireEvent.keyDown(screen.getByRole('slider'), { key, code: key });
    fireEvent.keyUp(screen.getByRole('slider'), { key, code: key });
  }
  expect(onKey.mock.calls.flat().slice(8)).toEqual([93]);
  HardwareKeys.removeKeyUp();
});

test('key events without a key, as sent when a browser fills in a form, are ignored', () => {
  const onKeyUp = vi.fn();
  HardwareKeys.onKeyUp(onKeyUp);
  render(<TextInput />);
  // A plain Event has no `key` property, so code that reads the key as a string would throw here.
  for (const type of ['keydown', 'keyup'])
    screen.getByRole('textbox').dispatchEvent(new Event(type, { bubbles: true }));
  expect(onKeyUp).not.toHaveBeenCalled();
  HardwareKeys.removeKeyUp();
});

// The first column only completes the test's title. The second is merged into the keydown event.
test.each([
  ['its isComposing flag', { isComposing: true }],
  ['the key code 229, as in Safari', { keyCode: 229 }],
])('a key that an input method handles isn’t reported to the app (recognized by %s)', async (_, composing) => {
  const [onKeyPress, onKeyUp] = [vi.fn(), vi.fn()];
  HardwareKeys.onKeyUp(onKeyUp);
  render(<TextInput defaultValue="かき" onKeyPress={onKeyPress} />);
  const field = screen.getByRole('textbox');
  await userEvent.click(field);
  const key = { key: 'ArrowRight', code: 'ArrowRight' };
  fireEvent.keyDown(field, { ...key, ...composing });
  // The keyup event carries no sign of the input method, so the app has to remember how the key
  // went down.
  fireEvent.keyUp(field, key);
  expect([onKeyPress.mock.calls.length, onKeyUp.mock.calls.length]).toEqual([0, 0]);
  // The same key without the mark must be reported again, so ignoring one press mustn't block the
  // key for good.
  fireEvent.keyDown(field, key);
  fireEvent.keyUp(field, key);
  expect([onKeyPress.mock.calls.length, onKeyUp.mock.calls.length]).toEqual([1, 1]);
  HardwareKeys.removeKeyUp();
});

test('if the app handles Enter itself, Enter only presses buttons reached by keyboard, but still submits text fields', async () => {
  const [onKeyUp, onPress, onSubmit] = [vi.fn(), vi.fn(), vi.fn()];
  // The second argument tells which keys the app handles itself. 66 is Android's code for Enter.
  HardwareKeys.onKeyUp(onKeyUp, ({ keyCode }) => keyCode === 66);
  render(
    <>
      <Pressable role="button" onPress={onPress} />
      <TextInput onSubmitEditing={onSubmit} />
    </>,
  );
  const button = screen.getByRole('button');
  await userEvent.click(button);
  await userEvent.keyboard('{Enter}');
  button.blur();
  // Makes a key the latest input before the script moves the focus. That alone must not count as
  // reaching the button by keyboard.
  await userEvent.keyboard('{Escape}');
  button.focus(); // as a closing sheet does
  await userEvent.keyboard('{Enter}');
  // Both Enter presses went to the app, and the single button press is the click from the start.
  expect([onKeyUp.mock.calls.length, onPress.mock.calls.length]).toEqual([2, 1]);
  // Tab leaves the button and Shift+Tab returns to it, so now the user has reached it by keyboard
  // and Enter presses it.
  await userEvent.keyboard('{Tab}{Shift>}{Tab}{/Shift}{Enter}');
  expect(onPress).toHaveBeenCalledTimes(2);

  await userEvent.type(screen.getByRole('textbox'), 'a{Enter}');
  expect(onSubmit).toHaveBeenCalledOnce();
  HardwareKeys.removeKeyUp();
});

test('a missed keyup event doesn’t stop the key from pressing buttons later', async () => {
  const onPress = vi.fn();
  render(<Pressable role="button" onPress={onPress} />);
  HardwareKeys.onKeyUp(vi.fn(), () => true);
  // The key goes down while the app claims all keys and is never released. If it were still held
  // to be claimed, the button below would ignore the space bar.
  await userEvent.keyboard('[Space>]');
  HardwareKeys.removeKeyUp();
  screen.getByRole('button').focus();
  await userEvent.keyboard('[Space]');
  expect(onPress).toHaveBeenCalledOnce();
});

test('the on-screen keyboard opens when a field gets the focus and closes shortly after the field loses it', () => {
  vi.useFakeTimers();
  const events: string[] = [];
  Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => events.push(`shown ${endCoordinates.height}`));
  Keyboard.addListener('keyboardDidHide', () => events.push('hidden'));
  render(<TextInput />);
  const field = screen.getByRole('textbox');

  // These events don't move the real focus. When the delay of 250 ms ends, the active element is
  // therefore no text field and the keyboard hides. Its height is 0 because it covers none of the
  // page.
  fireEvent.focusIn(field);
  fireEvent.focusOut(field);
  expect(events).toEqual(['shown 0']);
  vi.advanceTimersByTime(250);
  expect(events).toEqual(['shown 0', 'hidden']);
});

test('the on-screen keyboard stays open while the window is inactive, then closes if its field is gone', () => {
  vi.useFakeTimers();
  const onHide = vi.fn();
  Keyboard.addListener('keyboardDidHide', onHide);
  render(<TextInput />);
  const field = screen.getByRole('textbox');
  // Unlike a bare focus event, this makes the field the active element, which is what keeps the
  // keyboard open after the delay.
  field.focus();
  // When a window becomes inactive, browsers fire this event although the field is still the active element.
  fireEvent.focusOut(field);
  vi.advanceTimersByTime(250);
  expect(onHide).not.toHaveBeenCalled();
  cleanup();
  // The field was removed without a timer being started, so this event has to trigger the check,
  // which hides the keyboard at once.
  fireEvent.focus(window);
  expect(onHide).toHaveBeenCalledOnce();
});

test('pressing a field or switch doesn’t press the form around it, but pressing next to it does', async () => {
  const [onPressIn, onValueChange] = [vi.fn(), vi.fn()];
  render(
    <Pressable testID="form" onPressIn={onPressIn} onPress={Keyboard.dismiss}>
      <TextInput />
      <Switch onValueChange={onValueChange} />
    </Pressable>,
  );
  const field = screen.getByRole<HTMLInputElement>('textbox');
  await userEvent.click(field);
  // If the click had also pressed the form, its Keyboard.dismiss would have taken the focus, and
  // this text would not reach the field.
  await userEvent.keyboard('Clara');
  expect(field.value).toBe('Clara');
  await userEvent.click(screen.getByRole('switch'));
  expect(onValueChange).toHaveBeenCalledWith(true);
  expect(onPressIn).not.toHaveBeenCalled();

  await userEvent.click(field);
  await userEvent.click(screen.getByTestId('form'));
  expect(onPressIn).toHaveBeenCalledOnce();
  expect(document.activeElement).not.toBe(field);
});

test('a quick tap on an area that only has `onPressIn` calls it', async () => {
  const onPressIn = vi.fn();
  render(<Pressable testID="backdrop" onPressIn={onPressIn} />);
  // The button is released right after it goes down, so `onPressIn` must not depend on a longer
  // press.
  await userEvent.click(screen.getByTestId('backdrop'));
  expect(onPressIn).toHaveBeenCalledOnce();
});

test('a field keeps the focus when the user presses its clear button', async () => {
  // The clear button disappears as soon as it has emptied the field, so it must not take the focus
  // with it. Typing "Chopin" afterwards shows both that "Bach" is gone and that the field still
  // receives keys.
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

/** A search field that only shows suggestions while it has the focus. */
function Search({ onSelect, suggestion = 'Nocturne' }: { onSelect: () => void; suggestion?: string }) {
  // A blur reported too early would unmount the suggestion before its click arrives. Its key is
  // the text, so a new suggestion replaces the element instead of updating it.
  const [isFocused, setIsFocused] = useState(false);
  return (
    <ScrollView testID="view" keyboardShouldPersistTaps="handled">
      <TextInput onFocus={() => setIsFocused(true)} onBlur={() => setIsFocused(false)} />
      {isFocused && (
        <Pressable key={suggestion} role="option" onPress={onSelect}>
          <Text>{suggestion}</Text>
        </Pressable>
      )}
    </ScrollView>
  );
}

test('a field keeps the focus when a suggestion is pressed, and loses it when the user presses elsewhere', async () => {
  const onSelect = vi.fn();
  render(<Search onSelect={onSelect} />);
  await userEvent.click(screen.getByRole('textbox'));
  await userEvent.click(screen.getByRole('option'));
  expect(onSelect).toHaveBeenCalledOnce();

  // The suggestion is rendered only while the field counts as focused, so its presence shows that
  // no blur was reported.
  expect(screen.queryByRole('option')).not.toBeNull();
  await userEvent.click(screen.getByTestId('view'));
  expect(screen.queryByRole('option')).toBeNull();
});

test('a screen reader can focus a suggestion before it presses it', () => {
  // Keyboard.dismiss has to blur the focused suggestion here, since the text field is no longer
  // the active element.
  const onSelect = vi.fn(Keyboard.dismiss);
  const { rerender } = render(<Search onSelect={onSelect} />);
  const focusSuggestion = () => {
    // Each step needs its own act(), so that the suggestion is rendered before the next line looks
    // for it.
    act(() => screen.getByRole('textbox').focus());
    act(() => screen.getByRole('option').focus());
  };
  focusSuggestion();
  fireEvent.click(screen.getByRole('option'));
  expect(onSelect).toHaveBeenCalledOnce();
  expect(screen.queryByRole('option')).toBeNull();

  // Leaving the suggestion without pressing it must report the field's delayed blur, or the list
  // would stay open.
  focusSuggestion();
  act(() => screen.getByRole('option').blur());
  expect(screen.queryByRole('option')).toBeNull();

  focusSuggestion();
  // Replaces the suggestion while it has the focus. The new one must still appear and work like
  // the first.
  rerender(<Search onSelect={onSelect} suggestion="Prelude" />);
  act(() => screen.getByRole('option').focus());
  fireEvent.click(screen.getByRole('option'));
  expect(screen.queryByRole('option')).toBeNull();
});

test('a list can be refreshed by button or by pulling down, and reports when scrolling starts and stops', () => {
  vi.useFakeTimers();
  const onRefresh = vi.fn();
  const scrollEvents: string[] = [];
  const renderList = (refreshing: boolean) => (
    <FlatList
      testID="list"
      data={['Prelude']}
      renderItem={({ item }) => <Text>{item}</Text>}
      refreshing={refreshing}
      onRefresh={onRefresh}
      onMomentumScrollBegin={() => scrollEvents.push('begin')}
      onMomentumScrollEnd={() => scrollEvents.push('end')}
    />
  );
  const { rerender } = render(renderList(false));
  fireEvent.click(screen.getByRole('button', { name: 'Refresh' }));

  const row = screen.getByText('Prelude');
  const pull = (distance: number) => {
    const getTouches = (clientY: number) => [
      { identifier: 1, target: row, clientX: 50, clientY, pageX: 50, pageY: clientY },
    ];
    // The finger starts at 100 px, so a pull of 120 ends at 220. On release `touches` is empty,
    // and only `changedTouches` still has the position.
    fireEvent.touchStart(row, { touches: getTouches(100), changedTouches: getTouches(100) });
    fireEvent.touchMove(row, { touches: getTouches(100 + distance), changedTouches: getTouches(100 + distance) });
    fireEvent.touchEnd(row, { touches: [], changedTouches: getTouches(100 + distance) });
  };
  // 30 px is too short and leaves the count at 1 from the button, while 120 px raises it to 2.
  // During a refresh, the same pull changes nothing.
  pull(30);
  expect(onRefresh).toHaveBeenCalledTimes(1);
  pull(120);
  expect(onRefresh).toHaveBeenCalledTimes(2);
  rerender(renderList(true));
  pull(120);
  expect(onRefresh).toHaveBeenCalledTimes(2);

  // Two scroll events in a row count as one movement, which ends once 150 ms pass without another.
  fireEvent.scroll(screen.getByTestId('list'));
  fireEvent.scroll(screen.getByTestId('list'));
  expect(scrollEvents).toEqual(['begin']);
  vi.advanceTimersByTime(150);
  expect(scrollEvents).toEqual(['begin', 'end']);
  vi.useRealTimers();
});

test.each(['checkbox', 'radio', 'button'] as const)('the space bar presses a %s once', async (role) => {
  const onPress = vi.fn();
  render(<Pressable role={role} onPress={onPress} />);
  screen.getByRole(role).focus();
  await userEvent.keyboard(' ');
  // Exactly one call rules out that the key press and a click made from it both count.
  expect(onPress).toHaveBeenCalledOnce();
});

test('history state from an older version of the app is ignored', async () => {
  history.replaceState('guard', '');
  // Without the reset, the import would return the module that is already loaded, and its setup
  // would not run again on the foreign state.
  vi.resetModules();
  await import('./backHandler');
  expect(history.state).toMatchObject({ at: 1 });
});
