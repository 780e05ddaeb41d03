/**
 * A part of a text from the tables. Only these texts are parsed for placeholders, nested keys and tags. Inserted values
 * aren't, because an appliance may be named "$t(x)" or "<0>".
 */
export type TemplatePart = string | Placeholder | Nesting | TextTag;

export interface Placeholder {
  name: string;
  format?: string;
  options: Readonly<Record<string, string>>;
}

/** `$t(key)`, which inserts another text. The key may contain placeholders. */
interface Nesting {
  key: readonly (string | Placeholder)[];
}

/** `<0>` or `</0>`: start or end of a part that a view renders with its own element. */
export interface TextTag {
  tag: number;
  opens: boolean;
}

const PLACEHOLDER = String.raw`\{\{-?\s*(?<name>[^{},\s]+)\s*(?:,\s*(?<format>\w+)\s*(?:\((?<options>[^)]*)\))?\s*)?\}\}`;
const NESTING = String.raw`\$t\((?<key>(?:\{\{[^{}]*\}\}|[^(){}])+)\)`;
const TAG = String.raw`<(?<end>/?)(?<tag>\d)>`;

const templates = new Map<string, readonly TemplatePart[]>();

export function parseTemplate(text: string): readonly TemplatePart[] {
  let parts = templates.get(text);
  if (!parts) {
    parts = parse(text, new RegExp(`${PLACEHOLDER}|${NESTING}|${TAG}`, 'g'));
    templates.set(text, parts);
  }
  return parts;
}

function parse(text: string, pattern: RegExp): TemplatePart[] {
  const parts: TemplatePart[] = [];
  let end = 0;
  for (const match of text.matchAll(pattern)) {
    if (match.index > end) parts.push(text.slice(end, match.index));
    parts.push(toPart(match.groups ?? {}));
    end = match.index + match[0].length;
  }
  if (end < text.length) parts.push(text.slice(end));
  return parts;
}

function toPart(groups: Record<string, string | undefined>): TemplatePart {
  if (groups.tag) return { tag: Number(groups.tag), opens: !groups.end };
  if (groups.key) return { key: parse(groups.key, new RegExp(PLACEHOLDER, 'g')) as Nesting['key'] };
  return { name: groups.name ?? '', format: groups.format, options: parseOptions(groups.options) };
}

/** Parses options such as "month: short; year: numeric". */
function parseOptions(text?: string): Placeholder['options'] {
  if (!text) return {};
  return Object.fromEntries(text.split(';').map((option) => option.split(':', 2).map((side) => side.trim())));
}
