import { rulesOf } from './languages';
import { compile, type Part, type Placeholder, type RunTag } from './template';

/** What fills a text: the values of its placeholders and options for their formatters. */
export interface Values {
  /** Also chooses the plural form. */
  count?: number | string;
  /** Also chooses the key's variant with this suffix. */
  context?: string | number | null;
  /** Shown as it is when no language has the key. */
  defaultValue?: string;
  readonly [name: string]: unknown;
}

export interface Table {
  readonly [key: string]: Entry;
}
export type Entry = string | readonly string[] | Table;

/** A piece of a text with the number of the tag that it stands in. */
export interface Run {
  text: string;
  tag?: number;
}

/** Gets the options that stand in the text, and what the call passed. */
type Formatter = (
  value: unknown,
  language: string,
  options: Readonly<Record<string, string>>,
  values: Values,
) => string;

interface TranslatorOptions {
  language: string;
  fallbackLanguage: string;
  /** By language and namespace. */
  tables: Readonly<Record<string, Readonly<Record<string, Table>> | undefined>>;
  formatters: Readonly<Record<string, Formatter>>;
  /** Told of each key for which the empty text stands in, also of those inside other texts. */
  onMissing?: (key: string) => void;
}

interface Found<E = Entry> {
  entry: E;
  /** The language of the table that had it. */
  language: string;
}

// Our texts nest two deep. A value can complete a nested key, so a text could come to nest itself.
const MAX_DEPTH = 5;

/** Texts for one language. Keys name their namespace: "common:button.on". */
export function createTranslator({
  language,
  fallbackLanguage,
  tables,
  formatters,
  onMissing,
}: TranslatorOptions) {
  // A region reads the tables of its language: "en-GB" reads "en".
  const languages = [...new Set([language, language.split('-', 1)[0] ?? '', fallbackLanguage])]
    .filter((code) => tables[code])
    .map((code) => ({ code, entryOf: remember((key) => entryAt(tables[code], key)) }));

  /** The most specific variant of a key in the first language that has one. */
  function find(key: string, values: Values): Found | undefined {
    for (const { code, entryOf } of languages) {
      for (const suffix of suffixes(code, values)) {
        const entry = entryOf(key + suffix);
        if (entry !== undefined) return { entry, language: code };
      }
    }
    return undefined;
  }

  function findText(key: string, values: Values): Found<string> | undefined {
    const found = find(key, values);
    return typeof found?.entry === 'string' ? (found as Found<string>) : undefined;
  }

  function render({ entry, language: code }: Found<string>, values: Values, depth = 0): (string | RunTag)[] {
    const fill = (part: string | Placeholder) => {
      if (typeof part === 'string') return part;
      const value = values[part.name];
      const format = part.format === undefined ? undefined : formatters[part.format];
      if (!format) return value === undefined || value === null ? '' : String(value);
      // An English text has English dates, in the way of the reader's region.
      return format(value, language.startsWith(code) ? language : code, part.options, values);
    };
    const pieces = compile(entry).flatMap((part: Part) => {
      if (typeof part === 'string' || 'tag' in part) return part;
      if ('name' in part) return fill(part);
      const key = part.key.map(fill).join('');
      const nested = depth < MAX_DEPTH && findText(key, values);
      if (nested) return render(nested, values, depth + 1);
      onMissing?.(key);
      return '';
    });
    return pieces.includes('') ? closeGaps(pieces) : pieces;
  }

  function renderGroup({ entry, language: code }: Found, values: Values): Entry {
    if (typeof entry === 'string') return toText(render({ entry, language: code }, values));
    if (Array.isArray(entry))
      return entry.map((text) => toText(render({ entry: text, language: code }, values)));
    return Object.fromEntries(
      Object.entries(entry).map(([key, child]) => [
        key,
        renderGroup({ entry: child, language: code }, values),
      ]),
    );
  }

  return {
    /** The text of a key. One that no language has gives the default text, else the empty text. */
    text(key: string, values: Values = {}): string {
      const found = findText(key, values);
      if (found) return toText(render(found, values));
      if (values.defaultValue === undefined) onMissing?.(key);
      return values.defaultValue ?? '';
    },

    /** The text in runs, for a view that draws tagged runs with elements of their own. */
    runs(key: string, values: Values = {}): Run[] {
      const found = findText(key, values);
      return found ? toRuns(render(found, values)) : [{ text: values.defaultValue ?? '' }];
    },

    /** A list or record of texts, each of them filled. */
    group(key: string, values: Values = {}): Entry | undefined {
      const found = find(key, values);
      return found && renderGroup(found, values);
    },

    /** True only for a text, not for a list or a record of texts. */
    exists: (key: string, values: Values = {}) => findText(key, values) !== undefined,
  };
}

/** Views ask for the same keys each time a temperature arrives. */
function remember<T>(compute: (key: string) => T): (key: string) => T {
  const results = new Map<string, T>();
  return (key) => {
    const known = results.get(key);
    if (known !== undefined || results.has(key)) return known as T;
    const result = compute(key);
    results.set(key, result);
    return result;
  };
}

function entryAt(tables: unknown, key: string): Entry | undefined {
  const colon = key.indexOf(':');
  const path = [key.slice(0, colon), ...key.slice(colon + 1).split('.')];
  // Codes of appliances and services complete keys, so only what a table itself holds counts.
  return path.reduce<unknown>(
    (group, name) =>
      typeof group === 'object' && group !== null && Object.hasOwn(group, name)
        ? (group as Record<string, unknown>)[name]
        : undefined,
    tables,
  ) as Entry | undefined;
}

const NO_SUFFIX = [''];

/** The endings of a key's variants, the most specific first. */
function suffixes(language: string, { count, context }: Values): string[] {
  const plurals = typeof count === 'number' ? pluralSuffixes(language, count) : NO_SUFFIX;
  if (context === undefined || context === null || context === '') return plurals;
  return [...plurals.map((ending) => `_${context}${ending}`), ...plurals];
}

function pluralSuffixes(language: string, count: number): string[] {
  const plural = rulesOf(language).isOne(count) ? '_one' : '_other';
  return count === 0 ? ['_zero', plural, ''] : [plural, ''];
}

/** A probe may have no number yet: "Probe {{number}} Disconnected" then has one blank left, "Probe {{number}}'s battery" none. */
function closeGaps(pieces: (string | RunTag)[]): (string | RunTag)[] {
  return pieces.map((piece, index) => {
    if (typeof piece !== 'string') return piece;
    const after = pieces[index + 2];
    const isBeforeSign = pieces[index + 1] === '' && typeof after === 'string' && /^['’.,:?!]/.test(after);
    const isAfterGap = pieces[index - 1] === '' && piece.startsWith(' ');
    const before = pieces[index - 2];
    const isBlankLeft = before === undefined || (typeof before === 'string' && before.endsWith(' '));
    const text = isAfterGap && isBlankLeft ? piece.slice(1) : piece;
    return isBeforeSign ? text.trimEnd() : text;
  });
}

function toText(pieces: (string | RunTag)[]): string {
  let text = '';
  for (const piece of pieces) {
    text += typeof piece === 'string' ? piece : `<${piece.opens ? '' : '/'}${piece.tag}>`;
  }
  return text;
}

function toRuns(pieces: (string | RunTag)[]): Run[] {
  const runs: Run[] = [];
  let tag: number | undefined;
  for (const piece of pieces) {
    const last = runs.at(-1);
    if (typeof piece !== 'string') tag = piece.opens ? piece.tag : undefined;
    else if (last && last.tag === tag) last.text += piece;
    else runs.push({ text: piece, tag });
  }
  return runs;
}
