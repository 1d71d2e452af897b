/** Converts camel case to snake case: "recordingType" becomes "recording_type". */
export const camelToSnake = (text: string) =>
  text.replace(/(^|[a-z])([A-Z])/g, (_, previousLetter: string, capital: string) =>
    [previousLetter, capital.toLowerCase()].filter(Boolean).join('_'),
  );

const toCamelCase = (key: string) =>
  key
    .trim()
    .replace(/[A-Z]+/g, (capitals, offset: number) => (offset ? '_' : '') + capitals.toLowerCase())
    .replace(/(?!^)[-_\s]+([^-_\s])/g, (_, nextCharacter: string) => nextCharacter.toUpperCase());

/** Converts the keys of a record, but not those of nested records. */
export const convertObjectKeysToCamelCase = (record: object): Record<string, unknown> =>
  Object.fromEntries(Object.entries(record).map(([key, value]) => [toCamelCase(key), value]));
