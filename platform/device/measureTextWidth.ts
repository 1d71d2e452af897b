interface TextToMeasure {
  text: string;
  fontSize: number;
  /** By default, a sans-serif font of the system. */
  fontFamily?: string;
}

let context: CanvasRenderingContext2D | null | undefined;

/** Resolves to the width in px of a text on a single line. */
export async function measureTextWidth({
  text,
  fontSize,
  fontFamily = 'sans-serif',
}: TextToMeasure): Promise<{ width: number }> {
  context ??= globalThis.document?.createElement('canvas').getContext('2d');
  if (!context) return { width: text.length * fontSize * 0.5 };
  const font = `${fontSize}px "${fontFamily}", sans-serif`;
  // If the font can't be loaded, measure the fallback font, which the browser also displays.
  await document.fonts.load(font, text).catch(() => {});
  context.font = font;
  return { width: context.measureText(text).width };
}
