/**
 * Splits a text into plain strings and tagged pieces, in their order. Content isn't parsed again,
 * so a tag inside another stays there as text.
 */
interface TaggedText {
  tag: string;
  content: string;
  attrs: Record<string, string>;
}

export type MarkupSegment = string | TaggedText;

/**
 * `\1` demands a closing tag of the same name, and the lazy content stops at the first one.
 */
const tagPattern = /\[(\w+)(?: (\w+)=([^\]]*))?\]([\s\S]*?)\[\/\1\]/g;

/** Splits a text at its "[tag]…[/tag]" pairs. All other brackets stay part of the text. */
export function parseMarkup(text: string): MarkupSegment[] {
  const segments: MarkupSegment[] = [];
  let segmentStart = 0;
  for (const match of text.matchAll(tagPattern)) {
    const [fullMatch, tag = '', name, value = '', content = ''] = match;
    if (match.index > segmentStart) segments.push(text.slice(segmentStart, match.index));
    segments.push({ tag, content, attrs: name ? { [name]: value } : {} });
    segmentStart = match.index + fullMatch.length;
  }
  if (segmentStart < text.length) segments.push(text.slice(segmentStart));
  return segments;
}
