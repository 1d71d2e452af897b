/** The only elements and attributes that a drawn page may have, because score files come from strangers. */
const ALLOWED_ELEMENTS = new Set('svg g path polygon polyline rect ellipse text tspan'.split(' '));
const ALLOWED_ATTRIBUTES = new Set(
  `class viewBox overflow visibility transform x y width height d points cx cy rx ry color fill fill-opacity stroke
  stroke-width stroke-opacity stroke-linecap stroke-linejoin stroke-dasharray font-family font-size font-style
  font-weight letter-spacing text-anchor xml:lang xml:space`.split(/\s+/),
);
const SVG_NAMESPACE = 'http://www.w3.org/2000/svg';
const EMBEDDED_FONT = /src:\s*url\((data:[\w/;=-]+,[\w+/=]+)\)/;

let musicFont: FontFace | undefined;

/**
 * Parses an SVG as XML, never as HTML, because it contains texts from the score file. Pauses before returning, so that
 * parsing and rendering a full page don't block the app in one go.
 */
export async function parseSvg(text: string): Promise<SVGSVGElement> {
  const { documentElement: svg } = new DOMParser().parseFromString(text, 'image/svg+xml');
  if (!isAllowed(svg)) throw new Error('not a drawing');
  loadMusicFont(svg.querySelector('style')?.textContent ?? '');
  sanitizeElement(svg);
  await new Promise((resolve) => setTimeout(resolve));
  return document.adoptNode(svg as unknown as SVGSVGElement);
}

const isAllowed = ({ namespaceURI, localName }: Element) =>
  namespaceURI === SVG_NAMESPACE && ALLOWED_ELEMENTS.has(localName);

function sanitizeElement(element: Element) {
  for (const name of element.getAttributeNames()) {
    const canContainUrl = name === 'fill' || name === 'stroke';
    if (!ALLOWED_ATTRIBUTES.has(name) || (canContainUrl && !/^#?\w+$/.test(element.getAttribute(name)!)))
      element.removeAttribute(name);
  }
  for (const child of Array.from(element.children)) {
    if (isAllowed(child)) sanitizeElement(child);
    else child.remove();
  }
}

/** Loads the music font once. Every page whose text contains musical symbols has the font in its style sheet. */
function loadMusicFont(style: string) {
  if (musicFont) return;
  const family = /font-family:\s*'(\w+)'/.exec(style)?.[1];
  const dataUrl = EMBEDDED_FONT.exec(style)?.[1];
  if (family && dataUrl) document.fonts.add((musicFont = new FontFace(family, `url(${dataUrl})`)));
}
