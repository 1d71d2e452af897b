const canScroll = (element: Element) => /auto|scroll/.test(getComputedStyle(element).overflowY);

/** Scrolls just enough to show the field. `scrollIntoView` would also scroll areas that the user can't scroll back. */
function scrollToField(field: Element, view: Element) {
  const [fieldRect, viewRect] = [field.getBoundingClientRect(), view.getBoundingClientRect()];
  view.scrollTop += Math.min(fieldRect.top - viewRect.top, Math.max(0, fieldRect.bottom - viewRect.bottom));
}

/** Keeps the focused field in view when a scroll view around it shrinks, for example because of the keyboard. */
export function keepFieldInView(field: Element) {
  const heights = new Map<Element, number>();
  const observer = new ResizeObserver((changes) => {
    if (document.activeElement !== field) return observer.disconnect();
    for (const { target, contentRect } of changes) {
      if (contentRect.height < (heights.get(target) ?? 0)) scrollToField(field, target);
      heights.set(target, contentRect.height);
    }
  });
  for (let view = field.parentElement; view; view = view.parentElement) if (canScroll(view)) observer.observe(view);
}
