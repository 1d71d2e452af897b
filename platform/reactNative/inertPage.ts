/** The content elements of all open modals. */
const open = new Set<Element>();
const covered = new Set<Element>();

/** Makes everything below the topmost modal inert. Otherwise, many screen readers would read it, too. */
function coverWhatLiesBelow() {
  for (const part of covered) part.toggleAttribute('inert', false);
  covered.clear();
  const parts = [...document.body.children];
  const topmost = parts.findLastIndex((part) => [...open].some((content) => part.contains(content)));
  for (const part of parts.slice(0, Math.max(topmost, 0))) {
    // Toasts are popovers, which are above all modals.
    if (part.matches('[popover], [inert]')) continue;
    part.toggleAttribute('inert', true);
    covered.add(part);
  }
}

/** Makes the page below an open modal inert. Returns a cleanup function. */
export function makePageBelowInert(content: Element) {
  open.add(content);
  coverWhatLiesBelow();
  return () => {
    open.delete(content);
    coverWhatLiesBelow();
  };
}
