import { badParams } from './refusals';

/** One thread answers everybody: what a request may hold is bounded, so that none keeps it busy. */
const longestText = 10_000;
const longestList = 5000;

/** A number out of somebody's JSON, or NaN. Neither a list nor null is one, and nothing keeps Infinity. */
export function toNumber(value: unknown): number {
  const number = typeof value === 'object' ? NaN : Number(value);
  return Number.isFinite(number) ? number : NaN;
}

const longestJson = 200_000;
const deepestJson = 20;

/** Whether lists or objects stand in each other more often than anything that the app sends. */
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

/** For all JSON that comes from outside: to parse a megabyte of brackets takes a fifth of a second. */
export function parseJson(json: string, name: string): unknown {
  if (json.length > longestJson) throw badParams(`${name} is too long`);
  if (isTooDeep(json)) throw badParams(`${name} is too deep`);
  try {
    return JSON.parse(json);
  } catch {
    throw badParams(`${name} can't be read`);
  }
}

/** The fields of a request. An empty one counts as absent. */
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

  /** An object's id. Any other text gives NaN, the id of nothing, so that the object isn't found. */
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

  /** A repeated field, one with commas, or name[0], name[1] …. */
  list(name: string, longest = longestList): string[] {
    const values = [...this.fields]
      .filter(([field]) => field.replace(/\[\d*\]$/, '') === name)
      .map(([, value]) => value);
    // Cut first: half a million entries take a quarter of a second.
    const list = values.join(',').split(',', longest + 1);
    if (list.length > longest) throw badParams(`${name} is too long`);
    return [...new Set(list.filter(Boolean))];
  }

  json(name: string, longest = longestJson): unknown {
    return parseJson(this.needed(name, longest), name);
  }
}

export type Fields = Record<string, string>;

/** Repeated fields are joined by commas. */
export function toFields(entries: Iterable<[string, string]>): Fields {
  const fields: Fields = {};
  for (const [name, value] of entries) fields[name] = name in fields ? `${fields[name]},${value}` : value;
  return fields;
}
