import { useEffect, useRef } from 'react';
import { View, type ViewProps } from 'react-native';
import { findControlAt, findControls } from '../keyboard/controls';
import { giveFocus } from '../keyboard/giveFocus';
import { rememberControl } from '../keyboard/rememberControl';
import { isTextField } from '../reactNative/textFields';

interface Props extends ViewProps {
  /** In front. Behind others it is out of a keyboard's reach. */
  isActive?: boolean;
}

const canBeUsed = (element: Element | null | undefined): element is HTMLElement =>
  !!element &&
  element !== document.body &&
  element.getClientRects().length > 0 &&
  !element.closest('[inert], dialog:not([open])');

const findPlaces = (area: HTMLElement) =>
  findControls(area).filter((control) => control !== area && !isTextField(control));

/** In a dialog, or on a screen that is coming in while this one still counts as the one in front. */
const isElsewhere = (control: Element, area: Element) =>
  !!control.closest('[aria-modal=true], dialog, [popover]') ||
  control.closest('[data-focus-area]')?.contains(area) === false;

/** When a dialog closes, the innermost area in front goes on: another might lead into the middle of a new screen. */
const innerArea = '[data-focus-area]:not([inert], [inert] *, [role=dialog])';

/** What an animation brings in takes no focus until it can be seen: within so many ms, however busy the device is. */
const LONGEST_WAIT = 2000;

/**
 * A screen, or a step of a dialog. When it comes to the front and what had the focus has gone, it takes the focus: back
 * to the control that was used last, else on itself, so that Tab and screen readers go on from here.
 * A dialog always takes it.
 */
export function AutoFocusArea({ isActive = true, style, ...props }: Props) {
  const view = useRef<View>(null);
  const findLastUsed = useRef<ReturnType<typeof rememberControl>>(undefined);

  useEffect(() => {
    if (!isActive) return undefined;
    const area = view.current as unknown as HTMLElement;
    // What leads to another screen may stand beside this one: in its header, or in the bar of tabs.
    const remember = ({ target }: Event) => {
      const control = findControlAt(target);
      if (!control || (!area.contains(control) && isElsewhere(control, area))) return;
      // A text field would bring its keyboard back.
      findLastUsed.current = isTextField(control) ? undefined : rememberControl(control);
    };
    document.addEventListener('focusin', remember);
    // While one types, the field keeps the focus from what one presses.
    document.addEventListener('click', remember, true);
    // A press takes the focus from what merely surrounds this area. Were that to happen during the press, it would be lost.
    const takeFocusFirst = () => {
      if (document.activeElement?.contains(area)) area.focus({ preventScroll: true });
    };
    area.addEventListener('pointerdown', takeFocusFirst, true);
    let frame = 0;
    const takeFocus = (end: number) => {
      frame = requestAnimationFrame(() => {
        const focused = document.activeElement;
        const isAround = focused !== area && focused?.contains(area);
        if (canBeUsed(focused) && !isAround && (area.role !== 'dialog' || area.contains(focused))) return;
        const control = findLastUsed.current?.(findPlaces(area)) ?? area;
        giveFocus(control);
        if (control !== document.activeElement && performance.now() < end) return takeFocus(end);
        if (control !== area && control.matches(':focus-visible')) control.scrollIntoView({ block: 'nearest' });
      });
    };
    const appear = () => {
      cancelAnimationFrame(frame);
      takeFocus(performance.now() + LONGEST_WAIT);
    };
    appear();
    const goOn = () => area.querySelector(innerArea) || appear();
    // A dialog may outlive the control that it would give the focus back to.
    if (area.role !== 'dialog') document.addEventListener('close', goOn, true);
    return () => {
      document.removeEventListener('focusin', remember);
      document.removeEventListener('click', remember, true);
      area.removeEventListener('pointerdown', takeFocusFirst, true);
      document.removeEventListener('close', goOn, true);
      cancelAnimationFrame(frame);
      // An animation may still show it on its way out.
      area.inert = true;
    };
  }, [isActive]);

  return (
    <View
      ref={view}
      tabIndex={-1}
      style={[{ outlineWidth: 0, outlineStyle: 'solid' }, style]}
      inert={!isActive}
      dataSet={{ focusArea: '' }}
      {...props}
    />
  );
}
