const canScroll = (element: Element) => /auto|scroll/.test(getComputedStyle(element).overflowY);

/** No further than needed. `scrollIntoView` would also push what no finger can push back. */
function reveal(field: Element, view: Element) {
  const [place, room] = [field.getBoundingClientRect(), view.getBoundingClientRect()];
  view.scrollTop += Math.min(place.top - room.top, Math.max(0, place.bottom - room.bottom));
}

/** A phone's scroll view that gets lower, as above a keyboard, keeps the field that has the focus in view. */
export function keepFieldInView(field: Element) {
  const heights = new Map<Element, number>();
  const observer = new ResizeObserver((changes) => {
    if (document.activeElement !== field) return observer.disconnect();
    for (const { target, contentRect } of changes) {
      if (contentRect.height < (heights.get(target) ?? 0)) reveal(field, target);
      heights.set(target, contentRect.height);
    }
  });
  for (let view = field.parentElement; view; view = view.parentElement) if (canScroll(view)) observer.observe(view);
}
