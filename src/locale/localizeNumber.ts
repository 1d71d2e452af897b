interface Options {
  /** Digits after the point. */
  precision?: number;
  /** 12.0 becomes 12. */
  strip_insignificant_zeros?: boolean;
}

/** Making a format takes a hundred times as long as using it, and every row of a list has a number. */
const formats: Record<string, Intl.NumberFormat> = {};

/** "1,234.5", in every language. */
export function localizeNumber(
  number: number,
  { precision = 3, strip_insignificant_zeros: isStripped = false }: Options = {},
) {
  const fewest = isStripped ? 0 : precision;
  const format = (formats[`${fewest}-${precision}`] ??= new Intl.NumberFormat('en-US', {
    minimumFractionDigits: fewest,
    maximumFractionDigits: precision,
  }));
  return format.format(number);
}
