/**
 * Reads and writes XML as plain objects, because workers and Node have no DOM. As in MusicXML, an element contains
 * either text or other elements.
 */

import { SaxesParser } from 'saxes';

export interface XmlElement {
  name: string;
  attributes: Readonly<Partial<Record<string, string>>>;
  children: readonly XmlElement[];
  text: string;
}

/** Limits that keep a malicious file from filling the memory. */
const MOST = { elements: 2_000_000, depth: 40, flaws: 100 };
const NONE: readonly XmlElement[] = [];
const NO_ATTRIBUTES: XmlElement['attributes'] = {};

/** Returns the root element. Tolerates stray characters, which some programs write, but not an incomplete document. */
export function parseXml(xml: string): XmlElement {
  const parser = new SaxesParser<{ position: false; xmlns?: false }>({ position: false });
  const document = createXmlElement('');
  const open = [document];
  let [count, flaws] = [0, 0];
  const addText = (text: string) => {
    const inner = open.at(-1)!;
    if (inner.children === NONE) inner.text += text;
  };
  // Most elements have no attributes. Keeping an empty object for each would take a third of the parsing time.
  let hasAttributes = false;
  parser.on('attribute', () => (hasAttributes = true));
  parser.on('opentag', (tag) => {
    if (++count > MOST.elements || open.length > MOST.depth) throw new Error('the document is too large');
    const outer = open.at(-1)!;
    const inner = {
      name: tag.name,
      attributes: hasAttributes ? tag.attributes : NO_ATTRIBUTES,
      children: NONE,
      text: '',
    };
    if (outer.children === NONE) outer.children = [inner];
    else (outer.children as XmlElement[]).push(inner);
    outer.text = '';
    hasAttributes = false;
    open.push(inner);
  });
  parser.on('closetag', () => open.pop());
  parser.on('text', addText);
  parser.on('cdata', addText);
  parser.on('doctype', (doctype) => {
    if (doctype.includes('<!ENTITY')) throw new Error('a document may not define entities');
  });
  parser.on('error', (error) => {
    if (++flaws > MOST.flaws) throw error;
  });
  parser.write(xml);
  const [root] = document.children;
  if (!root || open.length > 1) throw new Error('not a whole XML document');
  return root;
}

export function serializeXml({ name, attributes, children, text }: XmlElement): string {
  let xml = `<${name}`;
  for (const key in attributes) if (attributes[key] !== undefined) xml += ` ${key}="${escapeXml(attributes[key])}"`;
  if (!children.length && !text) return `${xml}/>`;
  xml += `>${escapeXml(text)}`;
  for (const inner of children) xml += serializeXml(inner);
  return `${xml}</${name}>`;
}

export const createXmlElement = (
  name: string,
  content: string | number | readonly XmlElement[] = NONE,
  attributes: XmlElement['attributes'] = {},
): XmlElement =>
  typeof content === 'object'
    ? { name, attributes, children: content, text: '' }
    : { name, attributes, children: NONE, text: String(content) };

type Maybe = XmlElement | undefined;

export function findChild(outer: Maybe, name: string): Maybe {
  for (const inner of outer?.children ?? NONE) if (inner.name === name) return inner;
  return undefined;
}

/** Returns all elements at a path of names, such as `findAllAtPath(root, 'part', 'measure')`. */
export function findAllAtPath(outer: Maybe, ...path: string[]): XmlElement[] {
  const found: XmlElement[] = [];
  if (outer) collect(outer, path, 0, found);
  return found;
}

function collect(outer: XmlElement, path: string[], depth: number, found: XmlElement[]) {
  if (depth === path.length) found.push(outer);
  else for (const inner of outer.children) if (inner.name === path[depth]) collect(inner, path, depth + 1, found);
}

export const getChildText = (outer: Maybe, name: string) => findChild(outer, name)?.text.trim() ?? '';

/** Reads "1e6" as 1, like Verovio, because MusicXML has no exponents. */
export function parseNumber(text: string | undefined): number | undefined {
  const value = Number.parseFloat(text?.replace(/e/i, ' ') ?? '');
  return Number.isFinite(value) ? value : undefined;
}

export const getChildNumber = (outer: Maybe, name: string) => parseNumber(findChild(outer, name)?.text);

/** Returns a copy without the unwanted elements, at any depth. */
export const withoutElements = (outer: XmlElement, isUnwanted: (inner: XmlElement) => boolean): XmlElement =>
  outer.children.length
    ? {
        ...outer,
        children: outer.children
          .filter((inner) => !isUnwanted(inner))
          .map((inner) => withoutElements(inner, isUnwanted)),
      }
    : outer;

const ESCAPED: Record<string, string> = { '<': '&lt;', '>': '&gt;', '&': '&amp;', '"': '&quot;' };
const ENTITIES: Record<string, string> = { lt: '<', gt: '>', quot: '"', apos: "'", amp: '&' };

/** Also removes control characters, which XML doesn't allow. */
// oxlint-disable-next-line no-control-regex
export const escapeXml = (text: string) => text.replace(/[<>&"\0-\x08\v\f\x0e-\x1f]/g, (sign) => ESCAPED[sign] ?? '');

export function unescapeXml(text: string): string {
  return text.replace(
    /&(?:#(\d+)|#x([\da-f]+)|(lt|gt|quot|apos|amp));/gi,
    (whole, decimal?: string, hex?: string, name?: string) => {
      if (name) return ENTITIES[name.toLowerCase()] ?? whole;
      return String.fromCodePoint(Math.min(0x10ffff, decimal ? Number(decimal) : Number.parseInt(hex ?? '0', 16)));
    },
  );
}
