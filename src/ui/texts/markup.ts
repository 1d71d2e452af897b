interface TaggedText {
  tag: string;
  content: string;
  attrs: Record<string, string>;
}

export type MarkupSegment = string | TaggedText;

const pair = /\[(\w+)(?: (\w+)=([^\]]*))?\]([\s\S]*?)\[\/\1\]/g;

/** Splits a text at its "[tag]…[/tag]" pairs. All other brackets stay part of the text. */
export function parseMarkup(text: string): MarkupSegment[] {
  const segments: MarkupSegment[] = [];
  let end = 0;
  for (const match of text.matchAll(pair)) {
    const [whole, tag = '', name, value = '', content = ''] = match;
    if (match.index > end) segments.push(text.slice(end, match.index));
    segments.push({ tag, content, attrs: name ? { [name]: value } : {} });
    end = match.index + whole.length;
  }
  if (end < text.length) segments.push(text.slice(end));
  return segments;
}
