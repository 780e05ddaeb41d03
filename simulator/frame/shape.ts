import { HttpError } from './http.ts';

/**
 * Describes which members a body or a query must have.
 * - A type that ends in "?" is optional.
 * - A list contains the allowed texts. The member is optional if the list contains `undefined`.
 * - Other members are refused, so that misspelt ones are noticed.
 */
export type DataShape = Record<string, `${keyof Kinds}${'' | '?'}` | readonly (string | undefined)[]>;

interface Kinds {
  text: string;
  number: number;
  boolean: boolean;
  /** Appliances send 0 and 1 instead of booleans. */
  flag: boolean | number;
  list: unknown[];
  record: Record<string, unknown>;
}

type ValueOf<Rule> = Rule extends readonly (infer Choice)[]
  ? Choice
  : Rule extends `${infer Kind extends keyof Kinds}?`
    ? Kinds[Kind] | undefined
    : Rule extends keyof Kinds
      ? Kinds[Rule]
      : never;

export type ShapedData<S extends DataShape> = { [Name in keyof S]: ValueOf<S[Name]> };

const kindOf = (value: unknown) => {
  if (Array.isArray(value)) return 'list';
  if (typeof value === 'string') return 'text';
  return value !== null && typeof value === 'object' ? 'record' : typeof value;
};

function fits(value: unknown, rule: DataShape[string]) {
  if (typeof rule !== 'string') return rule.includes(value as string | undefined);
  if (value === undefined) return rule.endsWith('?');
  const kind = rule.replace('?', '');
  return kind === 'flag' ? [true, false, 0, 1].includes(value as boolean) : kindOf(value) === kind;
}

export function checkShape(value: unknown, shape: DataShape, subject: string): Record<string, unknown> {
  if (kindOf(value) !== 'record') throw new HttpError(400, 'BadRequest', `The ${subject} must be an object`);
  const members = value as Record<string, unknown>;
  const unknown = Object.keys(members).find((name) => !Object.hasOwn(shape, name));
  if (unknown !== undefined)
    throw new HttpError(400, 'BadRequest', `The ${subject} has no member "${unknown}"`);
  for (const [name, rule] of Object.entries(shape)) {
    if (!fits(members[name], rule)) {
      throw new HttpError(400, 'BadRequest', `"${name}" of the ${subject} must be ${describe(rule)}`);
    }
  }
  return members;
}

const describe = (rule: DataShape[string]) =>
  typeof rule === 'string'
    ? rule.replace('?', ' or absent')
    : rule.map((choice) => choice ?? 'absent').join(' or ');

/** Converts a query to values of the types in the shape. A list is a key that occurs once per element. */
export function checkQuery(query: URLSearchParams, shape: DataShape): Record<string, unknown> {
  const values = [...new Set(query.keys())].map((name) => {
    const rule = Object.hasOwn(shape, name) ? shape[name] : undefined;
    const texts = query.getAll(name);
    const isList = typeof rule === 'string' && rule.startsWith('list');
    if (texts.length > 1 && !isList)
      throw new HttpError(400, 'BadRequest', `The query contains "${name}" more than once`);
    return [name, isList ? texts : fromText(texts[0] ?? '', rule)];
  });
  return checkShape(Object.fromEntries(values), shape, 'query');
}

function fromText(text: string, rule: DataShape[string] | undefined) {
  if (typeof rule !== 'string') return text;
  if (rule.startsWith('number') && /^-?\d+(\.\d+)?$/.test(text)) return Number(text);
  if (rule.startsWith('boolean') && /^(true|false)$/.test(text)) return text === 'true';
  return text;
}
