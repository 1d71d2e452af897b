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
const LIMITS = { elements: 2_000_000, depth: 40, errors: 100 };
/** Texts are cut off after this many letters, because titles are stored and names are drawn. */
const MAX_TEXT_LENGTH = 5000;
const NO_CHILDREN: readonly XmlElement[] = [];
const NO_ATTRIBUTES: XmlElement['attributes'] = {};

/** Returns the root element. Tolerates stray characters, which some programs write, but not an incomplete document. */
export function parseXml(xml: string): XmlElement {
  const parser = new SaxesParser<{ position: false; xmlns?: false }>({ position: false });
  const document = createXmlElement('');
  const openElements = [document];
  let [elementCount, errorCount] = [0, 0];
  const addText = (text: string) => {
    const element = openElements.at(-1)!;
    if (element.children === NO_CHILDREN) element.text += text;
    if (element.text.length > MAX_TEXT_LENGTH) element.text = element.text.slice(0, MAX_TEXT_LENGTH);
  };
  // Most elements have no attributes. Keeping an empty object for each would take a third of the parsing time.
  let hasAttributes = false;
  parser.on('attribute', () => (hasAttributes = true));
  parser.on('opentag', (tag) => {
    if (++elementCount > LIMITS.elements || openElements.length > LIMITS.depth)
      throw new Error('the document is too large');
    const parent = openElements.at(-1)!;
    const child = {
      name: tag.name,
      attributes: hasAttributes ? tag.attributes : NO_ATTRIBUTES,
      children: NO_CHILDREN,
      text: '',
    };
    if (parent.children === NO_CHILDREN) parent.children = [child];
    else (parent.children as XmlElement[]).push(child);
    parent.text = '';
    hasAttributes = false;
    openElements.push(child);
  });
  parser.on('closetag', () => openElements.pop());
  parser.on('text', addText);
  parser.on('cdata', addText);
  parser.on('doctype', (doctype) => {
    if (doctype.includes('<!ENTITY')) throw new Error('a document may not define entities');
  });
  parser.on('error', (error) => {
    if (++errorCount > LIMITS.errors) throw error;
  });
  parser.write(xml);
  const [root] = document.children;
  if (!root || openElements.length > 1) throw new Error('not a whole XML document');
  return root;
}

export function serializeXml({ name, attributes, children, text }: XmlElement): string {
  let xml = `<${name}`;
  for (const key in attributes) if (attributes[key] !== undefined) xml += ` ${key}="${escapeXml(attributes[key])}"`;
  if (!children.length && !text) return `${xml}/>`;
  xml += `>${escapeXml(text)}`;
  for (const child of children) xml += serializeXml(child);
  return `${xml}</${name}>`;
}

export const createXmlElement = (
  name: string,
  content: string | number | readonly XmlElement[] = NO_CHILDREN,
  attributes: XmlElement['attributes'] = {},
): XmlElement =>
  typeof content === 'object'
    ? { name, attributes, children: content, text: '' }
    : { name, attributes, children: NO_CHILDREN, text: String(content) };

type MaybeElement = XmlElement | undefined;

export function findChild(parent: MaybeElement, name: string): MaybeElement {
  for (const child of parent?.children ?? NO_CHILDREN) if (child.name === name) return child;
  return undefined;
}

/** Returns all elements at a path of names, such as `findAllAtPath(root, 'part', 'measure')`. */
export function findAllAtPath(parent: MaybeElement, ...path: string[]): XmlElement[] {
  const elements: XmlElement[] = [];
  if (parent) collectElements(parent, path, 0, elements);
  return elements;
}

function collectElements(parent: XmlElement, path: string[], depth: number, elements: XmlElement[]) {
  if (depth === path.length) elements.push(parent);
  else
    for (const child of parent.children)
      if (child.name === path[depth]) collectElements(child, path, depth + 1, elements);
}

export const getChildText = (parent: MaybeElement, name: string) => findChild(parent, name)?.text.trim() ?? '';

/** Reads "1e6" as 1, like Verovio, because MusicXML has no exponents. */
export function parseNumber(text: string | undefined): number | undefined {
  const value = Number.parseFloat(text?.replace(/e/i, ' ') ?? '');
  return Number.isFinite(value) ? value : undefined;
}

export const getChildNumber = (parent: MaybeElement, name: string) => parseNumber(findChild(parent, name)?.text);

/** Returns a copy without the unwanted elements, at any depth. */
export const withoutElements = (element: XmlElement, isUnwanted: (child: XmlElement) => boolean): XmlElement =>
  element.children.length
    ? {
        ...element,
        children: element.children
          .filter((child) => !isUnwanted(child))
          .map((child) => withoutElements(child, isUnwanted)),
      }
    : element;

const ESCAPED: Record<string, string> = { '<': '&lt;', '>': '&gt;', '&': '&amp;', '"': '&quot;' };
const ENTITIES: Record<string, string> = { lt: '<', gt: '>', quot: '"', apos: "'", amp: '&' };

/** Also removes control characters, which XML doesn't allow. */
// oxlint-disable-next-line no-control-regex
export const escapeXml = (text: string) => text.replace(/[<>&"\0-\x08\v\f\x0e-\x1f]/g, (char) => ESCAPED[char] ?? '');

export function unescapeXml(text: string): string {
  return text.replace(
    /&(?:#(\d+)|#x([\da-f]+)|(lt|gt|quot|apos|amp));/gi,
    (match, decimal?: string, hex?: string, name?: string) => {
      if (name) return ENTITIES[name.toLowerCase()] ?? match;
      return String.fromCodePoint(Math.min(0x10ffff, decimal ? Number(decimal) : Number.parseInt(hex ?? '0', 16)));
    },
  );
}
