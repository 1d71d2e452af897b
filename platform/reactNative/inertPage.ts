/** The content elements of all open modals. */
const openModals = new Set<Element>();
const inertParts = new Set<Element>();

/** Makes everything below the topmost modal inert. Otherwise, many screen readers would read it, too. */
function updateInertParts() {
  for (const part of inertParts) part.toggleAttribute('inert', false);
  inertParts.clear();
  const parts = [...document.body.children];
  const topmost = parts.findLastIndex((part) => [...openModals].some((content) => part.contains(content)));
  for (const part of parts.slice(0, Math.max(topmost, 0))) {
    // Toasts are popovers, which are above all modals.
    if (part.matches('[popover], [inert]')) continue;
    part.toggleAttribute('inert', true);
    inertParts.add(part);
  }
}

/** Makes the page below an open modal inert. Returns a cleanup function. */
export function makePageBelowInert(content: Element) {
  openModals.add(content);
  updateInertParts();
  return () => {
    openModals.delete(content);
    updateInertParts();
  };
}
