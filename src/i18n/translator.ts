import { getLanguageRules } from './languages';
import { type Placeholder, parseTemplate, type TemplatePart, type TextTag } from './template';

/** Values for the placeholders of a text, and options for their formatters. */
export interface TextValues {
  /** Fills the placeholder `{{count}}`, and selects the singular or plural variant of the text. */
  count?: number | string;
  /** Fills the placeholder `{{context}}`, and selects the variant whose key ends with this suffix. */
  context?: string | number | null;
  /** Returned unchanged if no language has the key. */
  defaultValue?: string;
  readonly [name: string]: unknown;
}

export interface TextTable {
  readonly [key: string]: TextEntry;
}
export type TextEntry = string | readonly string[] | TextTable;

/** A part of a text. `tag` is the number of the tag around it. Undefined outside of tags. */
export interface TextRun {
  text: string;
  tag?: number;
}

/** Formats a value for a placeholder. Receives the options from the text and the values from the call. */
type Formatter = (
  value: unknown,
  language: string,
  options: Readonly<Record<string, string>>,
  values: TextValues,
) => string;

interface TranslatorOptions {
  language: string;
  fallbackLanguage: string;
  /** Tables of texts, keyed by language and namespace. */
  tables: Readonly<Record<string, Readonly<Record<string, TextTable>> | undefined>>;
  formatters: Readonly<Record<string, Formatter>>;
  /** Called for each key that has no text, including keys nested in other texts. An empty text is shown instead. */
  onMissing?: (key: string) => void;
}

interface Found<E = TextEntry> {
  entry: E;
  /** Language of the table that has the entry. */
  language: string;
}

// Maximum depth of texts nested in other texts. The app's texts need two levels. The limit stops texts that contain
// themselves, which can happen if a value is inserted into a nested key.
const MAX_DEPTH = 5;

/** Returns functions that look up texts in one language. Keys include their namespace: "common:button.on". */
export function createTranslator({
  language,
  fallbackLanguage,
  tables,
  formatters,
  onMissing,
}: TranslatorOptions) {
  // Use the tables of the region's language, too: "en-GB" also uses "en".
  const languages = [...new Set([language, language.split('-', 1)[0] ?? '', fallbackLanguage])]
    .filter((code) => tables[code])
    .map((code) => ({ code, entryOf: memoizeByKey((key) => findEntry(tables[code], key)) }));

  /** Returns the most specific variant of a key, from the first language that has the key. */
  function find(key: string, values: TextValues): Found | undefined {
    for (const { code, entryOf } of languages) {
      for (const suffix of suffixes(code, values)) {
        const entry = entryOf(key + suffix);
        if (entry !== undefined) return { entry, language: code };
      }
    }
    return undefined;
  }

  function findText(key: string, values: TextValues): Found<string> | undefined {
    const found = find(key, values);
    return typeof found?.entry === 'string' ? (found as Found<string>) : undefined;
  }

  function render(
    { entry, language: code }: Found<string>,
    values: TextValues,
    depth = 0,
  ): (string | TextTag)[] {
    const fill = (part: string | Placeholder) => {
      if (typeof part === 'string') return part;
      const value = values[part.name];
      const format = part.format === undefined ? undefined : formatters[part.format];
      if (!format) return value === undefined || value === null ? '' : String(value);
      // Format the value in the language of the text. If the user's region has this language, use the format of the
      // region.
      return format(value, language.startsWith(code) ? language : code, part.options, values);
    };
    const pieces = parseTemplate(entry).flatMap((part: TemplatePart) => {
      if (typeof part === 'string' || 'tag' in part) return part;
      if ('name' in part) return fill(part);
      const key = part.key.map(fill).join('');
      const nested = depth < MAX_DEPTH && findText(key, values);
      if (nested) return render(nested, values, depth + 1);
      onMissing?.(key);
      return '';
    });
    return pieces.includes('') ? removeExtraSpaces(pieces) : pieces;
  }

  function renderGroup({ entry, language: code }: Found, values: TextValues): TextEntry {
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
    /** Returns the text of a key. If no language has it, returns the default text or an empty one. */
    text(key: string, values: TextValues = {}): string {
      const found = findText(key, values);
      if (found) return toText(render(found, values));
      if (values.defaultValue === undefined) onMissing?.(key);
      return values.defaultValue ?? '';
    },

    /** Returns a text in parts, for a view that renders tagged parts with its own elements. */
    runs(key: string, values: TextValues = {}): TextRun[] {
      const found = findText(key, values);
      return found ? toRuns(render(found, values)) : [{ text: values.defaultValue ?? '' }];
    },

    /** Returns a list or record of texts with all placeholders filled. */
    group(key: string, values: TextValues = {}): TextEntry | undefined {
      const found = find(key, values);
      return found && renderGroup(found, values);
    },

    /** Whether the key has a text. False for a list or a record of texts. */
    exists: (key: string, values: TextValues = {}) => findText(key, values) !== undefined,
  };
}

/** Returns `compute` with a cache, because views request the same keys whenever a temperature arrives. */
function memoizeByKey<T>(compute: (key: string) => T): (key: string) => T {
  const results = new Map<string, T>();
  return (key) => {
    const known = results.get(key);
    if (known !== undefined || results.has(key)) return known as T;
    const result = compute(key);
    results.set(key, result);
    return result;
  };
}

function findEntry(tables: unknown, key: string): TextEntry | undefined {
  const colon = key.indexOf(':');
  const path = [key.slice(0, colon), ...key.slice(colon + 1).split('.')];
  // Ignore inherited properties such as `constructor`, because codes from appliances and services become part of keys.
  return path.reduce<unknown>(
    (group, name) =>
      typeof group === 'object' && group !== null && Object.hasOwn(group, name)
        ? (group as Record<string, unknown>)[name]
        : undefined,
    tables,
  ) as TextEntry | undefined;
}

const NO_SUFFIX = [''];

/** Returns the suffixes of a key's variants, the most specific first. */
function suffixes(language: string, { count, context }: TextValues): string[] {
  const plurals = typeof count === 'number' ? pluralSuffixes(language, count) : NO_SUFFIX;
  if (context === undefined || context === null || context === '') return plurals;
  return [...plurals.map((ending) => `_${context}${ending}`), ...plurals];
}

function pluralSuffixes(language: string, count: number): string[] {
  const plural = getLanguageRules(language).isOne(count) ? '_one' : '_other';
  return count === 0 ? ['_zero', plural, ''] : [plural, ''];
}

/**
 * Removes the extra space around an empty placeholder. For a probe without a number, "Probe {{number}} Disconnected"
 * becomes "Probe Disconnected", and "Probe {{number}}'s battery" becomes "Probe's battery".
 */
function removeExtraSpaces(pieces: (string | TextTag)[]): (string | TextTag)[] {
  return pieces.map((piece, index) => {
    if (typeof piece !== 'string') return piece;
    const after = pieces[index + 2];
    const isBeforeSign = pieces[index + 1] === '' && typeof after === 'string' && /^['’.,:?!]/.test(after);
    const isAfterGap = pieces[index - 1] === '' && piece.startsWith(' ');
    const before = pieces[index - 2];
    const isAfterSpace = before === undefined || (typeof before === 'string' && before.endsWith(' '));
    const text = isAfterGap && isAfterSpace ? piece.slice(1) : piece;
    return isBeforeSign ? text.trimEnd() : text;
  });
}

function toText(pieces: (string | TextTag)[]): string {
  let text = '';
  for (const piece of pieces) {
    text += typeof piece === 'string' ? piece : `<${piece.opens ? '' : '/'}${piece.tag}>`;
  }
  return text;
}

function toRuns(pieces: (string | TextTag)[]): TextRun[] {
  const runs: TextRun[] = [];
  let tag: number | undefined;
  for (const piece of pieces) {
    const last = runs.at(-1);
    if (typeof piece !== 'string') tag = piece.opens ? piece.tag : undefined;
    else if (last && last.tag === tag) last.text += piece;
    else runs.push({ text: piece, tag });
  }
  return runs;
}
