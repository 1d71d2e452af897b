export const escapeXml = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

export const tag = (name: string, content: string | number, attributes = '') =>
  `<${name}${attributes && ` ${attributes}`}>${content}</${name}>`;
