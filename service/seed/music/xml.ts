/**
 * Builds an XML element, with a space only before non-empty attributes.
 */
export const tag = (name: string, content: string | number, attributes = '') =>
  `<${name}${attributes && ` ${attributes}`}>${content}</${name}>`;
