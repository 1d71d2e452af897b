let context: CanvasRenderingContext2D | null | undefined;

/** Returns the width in px of a text on a single line, in the browser's sans-serif font. */
export function measureTextWidth(text: string, fontSize: number) {
  context ??= globalThis.document?.createElement('canvas').getContext('2d');
  if (!context) return text.length * fontSize * 0.5;
  context.font = `${fontSize}px sans-serif`;
  return context.measureText(text).width;
}
