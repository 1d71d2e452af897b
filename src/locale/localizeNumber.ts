interface Options {
  /** Digits after the point. */
  precision?: number;
  /** 12.0 becomes 12. */
  strip_insignificant_zeros?: boolean;
}

/** "1,234.5", in every language. By hand: the first list would wait 20 ms for `Intl` to load its data. */
export function localizeNumber(
  number: number,
  { precision = 3, strip_insignificant_zeros: isStripped = false }: Options = {},
) {
  // `toFixed` alone makes 4.3 of 4.35.
  const rounded = Math.round(number * 10 ** precision) / 10 ** precision;
  const [whole = '', digits = ''] = rounded.toFixed(precision).split('.');
  const fraction = isStripped ? digits.replace(/0+$/, '') : digits;
  return whole.replace(/\B(?=(\d{3})+$)/g, ',') + (fraction && `.${fraction}`);
}
