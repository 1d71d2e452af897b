interface TaggedText {
  tag: string;
  content: string;
  attrs: Record<string, string>;
}

export type MarkupSegment = string | TaggedText;

const tagPattern = /\[(\w+)(?: (\w+)=([^\]]*))?\]([\s\S]*?)\[\/\1\]/g;

/** Splits a text at its "[tag]…[/tag]" pairs. All other brackets stay part of the text. */
export function parseMarkup(text: string): MarkupSegment[] {
  const segments: MarkupSegment[] = [];
  let lastIndex = 0;
  for (const match of text.matchAll(tagPattern)) {
    const [fullMatch, tag = '', name, value = '', content = ''] = match;
    if (match.index > lastIndex) segments.push(text.slice(lastIndex, match.index));
    segments.push({ tag, content, attrs: name ? { [name]: value } : {} });
    lastIndex = match.index + fullMatch.length;
  }
  if (lastIndex < text.length) segments.push(text.slice(lastIndex));
  return segments;
}
