/**
 * Read as XML, never as markup of the page: the texts in it come from the score file. A full page takes a while to read
 * and as long again to draw, so the page gets its turn between the two.
 */
export async function svgElement(text: string): Promise<SVGSVGElement> {
  const { documentElement } = new DOMParser().parseFromString(text, 'image/svg+xml');
  await new Promise((resolve) => setTimeout(resolve));
  return document.importNode(documentElement as unknown as SVGSVGElement, true);
}
