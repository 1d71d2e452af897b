/** What stands in the open modals. */
const open = new Set<Element>();
const covered = new Set<Element>();

/** Many screen readers go on from a modal into what lies below it: all that stands before the topmost one in the page. */
function coverWhatLiesBelow() {
  for (const part of covered) part.toggleAttribute('inert', false);
  covered.clear();
  const parts = [...document.body.children];
  const topmost = parts.findLastIndex((part) => [...open].some((content) => part.contains(content)));
  for (const part of parts.slice(0, Math.max(topmost, 0))) {
    // Toasts lie above all.
    if (part.matches('[popover], [inert]')) continue;
    part.toggleAttribute('inert', true);
    covered.add(part);
  }
}

/** Keeps the page below an open modal covered. Gives back what ends it. */
export function makePageBelowInert(content: Element) {
  open.add(content);
  coverWhatLiesBelow();
  return () => {
    open.delete(content);
    coverWhatLiesBelow();
  };
}
