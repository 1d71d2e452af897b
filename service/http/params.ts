import { badParams } from './errorResponses';

/** Default maximum length of a field. One thread serves all clients, so a single request must not keep it busy. */
const maxTextLength = 10_000;
const maxListLength = 5000;

/** Converts a value of a client's JSON to a number. Unlike `Number`, returns NaN for null, lists and Infinity. */
export function toNumber(value: unknown): number {
  const number = typeof value === 'object' ? NaN : Number(value);
  return Number.isFinite(number) ? number : NaN;
}

const maxJsonLength = 200_000;
const maxJsonDepth = 20;

/** Checks whether JSON is nested more deeply than anything that the app sends. */
function isTooDeep(json: string): boolean {
  let depth = 0;
  let isInString = false;
  for (let i = 0; i < json.length && depth <= maxJsonDepth; i++) {
    const character = json[i];
    if (character === '"') isInString = !isInString;
    else if (character === '\\') i++;
    else if (isInString) continue;
    else if (character === '[' || character === '{') depth++;
    else if (character === ']' || character === '}') depth--;
  }
  return depth > maxJsonDepth;
}

/** Parses JSON from a client. Limits its length and depth, since parsing a megabyte of brackets takes 0.2 s. */
export function parseJson(json: string, name: string): unknown {
  if (json.length > maxJsonLength) throw badParams(`${name} is too long`);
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

  text(name: string, maxLength = maxTextLength): string | undefined {
    const text = this.fields.get(name);
    if (text && text.length > maxLength) throw badParams(`${name} is too long`);
    return text?.trim() ? text : undefined;
  }

  required(name: string, maxLength?: number): string {
    const text = this.text(name, maxLength);
    if (text === undefined) throw badParams(`${name} is missing`);
    return text;
  }

  /** Returns an object's id, or NaN for any other text. No object has the id NaN, so the request gets a 404. */
  id(name: string): number {
    return Number(this.required(name));
  }

  number(name: string): number | undefined {
    const text = this.text(name);
    if (text === undefined) return undefined;
    const number = /^-?\d+(\.\d+)?$/.test(text) ? toNumber(text) : NaN;
    if (Number.isNaN(number)) throw badParams(`${name} must be a number`);
    return number;
  }

  integer(name: string, min: number, max = Number.MAX_SAFE_INTEGER): number | undefined {
    const number = this.number(name);
    if (number !== undefined && !(Number.isInteger(number) && number >= min && number <= max)) {
      throw badParams(`${name} is out of range`);
    }
    return number;
  }

  requiredInteger(name: string, min: number, max?: number): number {
    this.required(name);
    return this.integer(name, min, max)!;
  }

  flag(name: string): boolean {
    return ['true', '1'].includes(this.fields.get(name) ?? '');
  }

  /** Reads a list, which can be a repeated field, a field with commas, or `name[0]`, `name[1]` and so on. */
  list(name: string, maxLength = maxListLength): string[] {
    const values = [...this.fields]
      .filter(([field]) => field.replace(/\[\d*\]$/, '') === name)
      .map(([, value]) => value);
    // Stop at the limit: half a million entries would take 0.25 s.
    const list = values.join(',').split(',', maxLength + 1);
    if (list.length > maxLength) throw badParams(`${name} is too long`);
    return [...new Set(list.filter(Boolean))];
  }

  json(name: string, maxLength = maxJsonLength): unknown {
    return parseJson(this.required(name, maxLength), name);
  }
}

export type Fields = Record<string, string>;

/** Converts entries to an object, and joins repeated fields with commas. */
export function joinRepeatedFields(entries: Iterable<[string, string]>): Fields {
  const fields: Fields = {};
  for (const [name, value] of entries) fields[name] = name in fields ? `${fields[name]},${value}` : value;
  return fields;
}
