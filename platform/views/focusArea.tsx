import { useEffect, useRef } from 'react';
import { View, type ViewProps } from 'react-native';

interface Props extends ViewProps {
  /** In front. Behind others it is out of a keyboard's reach. */
  isActive?: boolean;
}

const canBeUsed = (element: Element | null | undefined): element is HTMLElement =>
  !!element &&
  element !== document.body &&
  element.getClientRects().length > 0 &&
  !element.closest('[inert], dialog:not([open])');

/**
 * A screen, or a step of a dialog. When it comes to the front and what had the focus has gone, it takes the focus: back
 * to the control that was used last, else on itself, so that Tab and screen readers go on from here.
 * A dialog always takes it.
 */
export function FocusArea({ isActive = true, style, ...props }: Props) {
  const view = useRef<View>(null);
  const lastUsed = useRef<HTMLElement>(undefined);

  useEffect(() => {
    if (!isActive) return undefined;
    const area = view.current as unknown as HTMLElement;
    const remember = ({ target }: FocusEvent) => {
      // A text field would bring its keyboard back.
      const control = target as HTMLElement;
      lastUsed.current = control.matches('input, textarea') ? undefined : control;
    };
    area.addEventListener('focusin', remember);
    let frame = 0;
    const takeFocus = () => {
      frame = requestAnimationFrame(() => {
        if (area.role !== 'dialog' && canBeUsed(document.activeElement)) return;
        const control = canBeUsed(lastUsed.current) ? lastUsed.current : area;
        control.focus({ preventScroll: true });
        if (control !== area && control.matches(':focus-visible')) control.scrollIntoView({ block: 'nearest' });
      });
    };
    takeFocus();
    // A dialog may outlive the control that it would give the focus back to.
    if (area.role !== 'dialog') document.addEventListener('close', takeFocus, true);
    return () => {
      area.removeEventListener('focusin', remember);
      document.removeEventListener('close', takeFocus, true);
      cancelAnimationFrame(frame);
    };
  }, [isActive]);

  return (
    <View
      ref={view}
      tabIndex={-1}
      style={[{ outlineWidth: 0, outlineStyle: 'solid' }, style]}
      {...{ inert: !isActive }}
      {...props}
    />
  );
}
