/** Two digits a byte; a trailing single character is dropped. */
export function toMacAddressFormat(text?: string): string | undefined {
  return text ? text.match(/../g)?.join(':') : '';
}

export const removeColon = (text?: string): string => text?.replace(/[:\s]/g, '') ?? '';

export const removeParentheses = (text?: string): string | undefined => text?.replace(/[{()}]/g, '');

export function toTitleCase(text?: string): string {
  return text?.replace(/[\p{L}\p{N}_]\S*/gu, (word) => capitalize(word.toLowerCase())) ?? '';
}

/** Gives a text a capital at its beginning, also behind a quotation mark. */
export const capitalize = (text: string): string =>
  text.replace(/^[\p{P}\s]*\p{L}/u, (beginning) => beginning.toUpperCase());

/** Gives each word a capital, and leaves the other letters as they are: "with AI" becomes "With AI". */
export const capitalizeWords = (text: string): string => text.replace(/[\p{L}\p{M}\p{N}'’]+/gu, capitalize);

/** What stood between a pair of asterisks has an odd place in the list and is emphasised by the screens. */
export function getAsteriskStringArray(text?: string | null): string[] {
  const whole = text ?? '';
  const pieces = whole.split('*');
  return pieces.length > 2 ? pieces : [whole];
}

/** Fills every `{name}` for which there is a value. */
export function replaceStringValues(text: string, values: Readonly<Record<string, string | number>>): string {
  return Object.entries(values).reduce(
    (filled, [name, value]) => filled.replaceAll(`{${name}}`, () => String(value)),
    text,
  );
}

export const simplePluralizeWord = (word: string, count: number): string => (count < 2 ? word : `${word}s`);

/** "3 recipes". */
export const countWords = (word: string, count = 0): string => `${count} ${simplePluralizeWord(word, count)}`;

const encoder = new TextEncoder();

/** The length in bytes of UTF-8, in which the appliances limit their names. */
export const getTextCount = (text = ''): number => encoder.encode(text).length;

const PLAIN_PUNCTUATION: Readonly<Record<string, string>> = {
  '‘': "'",
  '’': "'",
  '‚': "'",
  '‛': "'",
  '“': '"',
  '”': '"',
  '„': '"',
  '‟': '"',
  '–': '-',
  '—': '-',
  '…': '...',
};

/** Phone keyboards put in typographic marks by themselves, which the displays of appliances don't have. */
export const convertIosSmartPunctuation = (text: string): string =>
  text.replace(/[‘’‚‛“”„‟–—…]/g, (mark) => PLAIN_PUNCTUATION[mark] ?? mark);

/** Whether a name holds only what can be shown in one line. */
export const validateTextInput = (text: string): boolean => !/[\p{Cc}\p{Zl}\p{Zp}]/u.test(text);

export function isJsonString(text: string): boolean {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}

export function getInitials(first?: string | null, last?: string | null): string {
  // By code points: half of an emoji is no character.
  return [first, last].map((name) => [...(name ?? '')][0] ?? '').join('');
}
