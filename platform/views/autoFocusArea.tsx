import { useEffect, useRef } from 'react';
import { View, type ViewProps } from 'react-native';
import { findEnclosingControl, findControls } from '../keyboard/controls';
import { createSameControlFinder } from '../keyboard/createSameControlFinder';
import { giveFocus } from '../keyboard/giveFocus';
import { isTextField } from '../reactNative/textFields';

interface Props extends ViewProps {
  /** Whether the area is in front. If not, it's inert. */
  isActive?: boolean;
}

const canBeUsed = (element: Element | null | undefined): element is HTMLElement =>
  !!element &&
  element !== document.body &&
  element.getClientRects().length > 0 &&
  !element.closest('[inert], dialog:not([open])');

const findCandidates = (area: HTMLElement) =>
  findControls(area).filter((control) => control !== area && !isTextField(control));

/**
 * Whether a control is in a dialog or on another screen. A new screen can already have the focus while the old one is
 * still active.
 */
const isElsewhere = (control: Element, area: Element) =>
  !!control.closest('[aria-modal], dialog, [popover]') ||
  control.closest('[data-focus-area]')?.contains(area) === false;

/**
 * CSS selector for the active areas within an area. When a dialog closes, only the innermost area takes the focus,
 * because an outer one might focus a control in the middle of a new screen.
 */
const innerAreaSelector = '[data-focus-area]:not([inert], [inert] *, [role=dialog])';

/** Time in ms to keep trying to set the focus. This fails until an opening animation has made the element visible. */
const FOCUS_TIMEOUT = 2000;

/**
 * A screen, a dialog or a step of a dialog. When it comes to the front, it focuses the control that was used last, or
 * otherwise itself, so that Tab and screen readers continue here. It doesn't take the focus from another usable
 * control, unless this area is a dialog and the control is outside of it.
 */
export function AutoFocusArea({ isActive = true, style, ...props }: Props) {
  const viewRef = useRef<View>(null);
  const findRememberedControl = useRef<ReturnType<typeof createSameControlFinder>>(undefined);

  useEffect(() => {
    if (!isActive) return undefined;
    const area = viewRef.current as unknown as HTMLElement;
    // Also remember controls outside of this area: the header and the tab bar can open other screens too.
    const rememberControl = ({ target }: Event) => {
      const control = findEnclosingControl(target);
      if (!control || (!area.contains(control) && isElsewhere(control, area))) return;
      // Don't return to a text field, because that would open the on-screen keyboard.
      findRememberedControl.current = isTextField(control) ? undefined : createSameControlFinder(control);
    };
    document.addEventListener('focusin', rememberControl);
    // Clicks count too, because a text field keeps the focus when the user presses a button.
    document.addEventListener('click', rememberControl, true);
    // Take the focus from an element around this area before a press. Otherwise, the focus would move during the press
    // and cancel it.
    const handlePointerDown = () => {
      if (document.activeElement?.contains(area)) area.focus({ preventScroll: true });
    };
    area.addEventListener('pointerdown', handlePointerDown, true);
    let frameId = 0;
    const tryToTakeFocus = (deadline: number) => {
      frameId = requestAnimationFrame(() => {
        const focusedElement = document.activeElement;
        const isAncestor = focusedElement !== area && focusedElement?.contains(area);
        if (canBeUsed(focusedElement) && !isAncestor && (area.role !== 'dialog' || area.contains(focusedElement)))
          return;
        const target = findRememberedControl.current?.(findCandidates(area)) ?? area;
        giveFocus(target);
        if (target !== document.activeElement && performance.now() < deadline) return tryToTakeFocus(deadline);
        if (target !== area && target.matches(':focus-visible')) target.scrollIntoView({ block: 'nearest' });
      });
    };
    const takeFocus = () => {
      cancelAnimationFrame(frameId);
      tryToTakeFocus(performance.now() + FOCUS_TIMEOUT);
    };
    takeFocus();
    const handleClose = () => area.querySelector(innerAreaSelector) || takeFocus();
    // Take the focus when a dialog closes, because the dialog can't return it to a control that no longer exists.
    if (area.role !== 'dialog') document.addEventListener('close', handleClose, true);
    return () => {
      document.removeEventListener('focusin', rememberControl);
      document.removeEventListener('click', rememberControl, true);
      area.removeEventListener('pointerdown', handlePointerDown, true);
      document.removeEventListener('close', handleClose, true);
      cancelAnimationFrame(frameId);
      // Make the area inert, because it may still be visible during its closing animation.
      area.inert = true;
    };
  }, [isActive]);

  return (
    <View
      ref={viewRef}
      tabIndex={-1}
      style={[{ outlineWidth: 0, outlineStyle: 'solid' }, style]}
      inert={!isActive}
      dataSet={{ focusArea: '' }}
      {...props}
    />
  );
}
