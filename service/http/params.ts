import { badParams } from './refusals';

/** Default maximum length of a field. One thread serves all clients, so a single request must not keep it busy. */
const longestText = 10_000;
const longestList = 5000;

/** Converts a value of a client's JSON to a number. Unlike `Number`, returns NaN for null, lists and Infinity. */
export function toNumber(value: unknown): number {
  const number = typeof value === 'object' ? NaN : Number(value);
  return Number.isFinite(number) ? number : NaN;
}

const longestJson = 200_000;
const deepestJson = 20;

/** Checks whether JSON is nested more deeply than anything that the app sends. */
function isTooDeep(json: string): boolean {
  let depth = 0;
  let isInText = false;
  for (let i = 0; i < json.length && depth <= deepestJson; i++) {
    const letter = json[i];
    if (letter === '"') isInText = !isInText;
    else if (letter === '\\') i++;
    else if (isInText) continue;
    else if (letter === '[' || letter === '{') depth++;
    else if (letter === ']' || letter === '}') depth--;
  }
  return depth > deepestJson;
}

/** Parses JSON from a client. Limits its length and depth, since parsing a megabyte of brackets takes 0.2 s. */
export function parseJson(json: string, name: string): unknown {
  if (json.length > longestJson) throw badParams(`${name} is too long`);
  if (isTooDeep(json)) throw badParams(`${name} is nested too deeply`);
  try {
    return JSON.parse(json);
  } catch {
    throw badParams(`${name} isn't valid JSON`);
  }
}

/** The fields of a request. Empty fields count as missing. */
export class Params {
  constructor(private readonly fields: URLSearchParams) {}

  text(name: string, longest = longestText): string | undefined {
    const text = this.fields.get(name);
    if (text && text.length > longest) throw badParams(`${name} is too long`);
    return text?.trim() ? text : undefined;
  }

  needed(name: string, longest?: number): string {
    const text = this.text(name, longest);
    if (text === undefined) throw badParams(`${name} is missing`);
    return text;
  }

  /** Returns an object's id, or NaN for any other text. No object has the id NaN, so the request gets a 404. */
  id(name: string): number {
    return Number(this.needed(name));
  }

  number(name: string): number | undefined {
    const text = this.text(name);
    if (text === undefined) return undefined;
    const number = /^-?\d+(\.\d+)?$/.test(text) ? toNumber(text) : NaN;
    if (Number.isNaN(number)) throw badParams(`${name} must be a number`);
    return number;
  }

  whole(name: string, min: number, max = Number.MAX_SAFE_INTEGER): number | undefined {
    const number = this.number(name);
    if (number !== undefined && !(Number.isInteger(number) && number >= min && number <= max)) {
      throw badParams(`${name} is out of range`);
    }
    return number;
  }

  neededWhole(name: string, min: number, max?: number): number {
    this.needed(name);
    return this.whole(name, min, max)!;
  }

  flag(name: string): boolean {
    return ['true', '1'].includes(this.fields.get(name) ?? '');
  }

  /** Reads a list, which can be a repeated field, a field with commas, or `name[0]`, `name[1]` and so on. */
  list(name: string, longest = longestList): string[] {
    const values = [...this.fields]
      .filter(([field]) => field.replace(/\[\d*\]$/, '') === name)
      .map(([, value]) => value);
    // Stop at the limit: half a million entries would take 0.25 s.
    const list = values.join(',').split(',', longest + 1);
    if (list.length > longest) throw badParams(`${name} is too long`);
    return [...new Set(list.filter(Boolean))];
  }

  json(name: string, longest = longestJson): unknown {
    return parseJson(this.needed(name, longest), name);
  }
}

export type Fields = Record<string, string>;

/** Converts entries to an object, and joins repeated fields with commas. */
export function joinRepeatedFields(entries: Iterable<[string, string]>): Fields {
  const fields: Fields = {};
  for (const [name, value] of entries) fields[name] = name in fields ? `${fields[name]},${value}` : value;
  return fields;
}
