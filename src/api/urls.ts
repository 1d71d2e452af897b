type QueryValue = string | number | boolean | null | undefined | readonly (string | number)[];
/** Fields of a query or a form. A list repeats its name for each value. */
export type QueryParams = Record<string, QueryValue>;

/** Absent values are left out: the service would read the word "undefined". */
export function toQueryString(values?: QueryParams | null, withMark = true, separator = '&') {
  const pairs = Object.entries(values ?? {}).flatMap(([name, value]) =>
    [value ?? []].flat().map((one) => [name, String(one)]),
  );
  const text = new URLSearchParams(pairs).toString().replaceAll('&', separator);
  return text && withMark ? `?${text}` : text;
}

export const parseQueryString = (text: string): Record<string, string> => Object.fromEntries(new URLSearchParams(text));

/** The URL with `params` laid over its own query. */
export function getUrl({ url, suffix = '', params }: { url: string; suffix?: string; params?: QueryParams }) {
  const { origin, pathname, search, hash } = new URL(url);
  return origin + pathname + suffix + toQueryString({ ...parseQueryString(search), ...params }) + hash;
}
