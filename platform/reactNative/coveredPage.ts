const covered = new Set<Element>();

/** Many screen readers go on from a modal into what lies below it: all that stands before it in the page. */
export function coverPage(modal: Element) {
  for (const part of document.body.children) {
    if (part.contains(modal)) return;
    // Toasts lie above all.
    if (part.matches('[popover], [inert]')) continue;
    part.toggleAttribute('inert', true);
    covered.add(part);
  }
}

export function uncoverPage() {
  for (const part of covered) part.toggleAttribute('inert', false);
  covered.clear();
}
