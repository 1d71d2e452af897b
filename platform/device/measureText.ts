interface TextToMeasure {
  text: string;
  fontSize: number;
  /** The system's face when there is none. */
  fontFamily?: string;
}

let context: CanvasRenderingContext2D | null | undefined;

/** The width of a text on one line, as it will be drawn. */
export async function measureText({
  text,
  fontSize,
  fontFamily = 'sans-serif',
}: TextToMeasure): Promise<{ width: number }> {
  context ??= globalThis.document?.createElement('canvas').getContext('2d');
  if (!context) return { width: text.length * fontSize * 0.5 };
  const font = `${fontSize}px "${fontFamily}", sans-serif`;
  // One that can't be loaded isn't drawn either.
  await document.fonts.load(font, text).catch(() => {});
  context.font = font;
  return { width: context.measureText(text).width };
}
