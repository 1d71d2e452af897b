/** The content elements of all open modals. */
const openModals = new Set<Element>();
const inertElements = new Set<Element>();

/** Makes everything below the topmost modal inert. Otherwise, many screen readers would read it, too. */
function updateInertElements() {
  for (const element of inertElements) element.toggleAttribute('inert', false);
  inertElements.clear();
  const pageElements = [...document.body.children];
  const topModalIndex = pageElements.findLastIndex((element) =>
    [...openModals].some((content) => element.contains(content)),
  );
  for (const element of pageElements.slice(0, Math.max(topModalIndex, 0))) {
    // Toasts are popovers, which are above all modals.
    if (element.matches('[popover], [inert]')) continue;
    element.toggleAttribute('inert', true);
    inertElements.add(element);
  }
}

/** Makes the page below an open modal inert. Returns a cleanup function. */
export function makePageBelowInert(content: Element) {
  openModals.add(content);
  updateInertElements();
  return () => {
    openModals.delete(content);
    updateInertElements();
  };
}
