interface Options {
  /** Digits after the point. */
  precision?: number;
  /** 12.0 becomes 12. */
  strip_insignificant_zeros?: boolean;
}

/** "1,234.5", in every language. */
export const localizeNumber = (
  number: number,
  { precision = 3, strip_insignificant_zeros: isStripped = false }: Options = {},
) =>
  number.toLocaleString('en-US', {
    minimumFractionDigits: isStripped ? 0 : precision,
    maximumFractionDigits: precision,
  });
