interface Options {
  /** Number of decimals. */
  precision?: number;
  /** Whether to write 12.0 as "12". */
  strip_insignificant_zeros?: boolean;
}

/** Formats numbers as "1,234.5" in every language. Doesn't use `Intl`, which would delay the first list by 20 ms. */
export function localizeNumber(
  number: number,
  { precision = 3, strip_insignificant_zeros: shouldStripZeros = false }: Options = {},
) {
  // `toFixed` alone would round 4.35 down to 4.3.
  const roundedNumber = Math.round(number * 10 ** precision) / 10 ** precision;
  const [integerPart = '', decimals = ''] = roundedNumber.toFixed(precision).split('.');
  const shownDecimals = shouldStripZeros ? decimals.replace(/0+$/, '') : decimals;
  return integerPart.replace(/\B(?=(\d{3})+$)/g, ',') + (shownDecimals && `.${shownDecimals}`);
}
