let musicFont: HTMLStyleElement | undefined;

/**
 * Read as XML, never as markup of the page: the texts in it come from the score file. A full page takes a while to read
 * and as long again to draw, so the page gets its turn between the two.
 */
export async function svgElement(text: string): Promise<SVGSVGElement> {
  const { documentElement } = new DOMParser().parseFromString(text, 'image/svg+xml');
  keepFont(documentElement);
  await new Promise((resolve) => setTimeout(resolve));
  return document.adoptNode(documentElement as unknown as SVGSVGElement);
}

/** Every page with music signs in its texts brings their font. Once in the document, it needn't be read again. */
function keepFont(svg: Element) {
  const font = svg.querySelector('style');
  font?.remove();
  if (!font || musicFont) return;
  musicFont = Object.assign(document.createElement('style'), { textContent: font.textContent });
  document.head.append(musicFont);
}
