/** Puts a colon after every two characters, as in a MAC address. A single last character is dropped. */
export function toMacAddressFormat(text?: string): string | undefined {
  return text ? text.match(/../g)?.join(':') : '';
}

export const removeColon = (text?: string): string => text?.replace(/[:\s]/g, '') ?? '';

export const removeParentheses = (text?: string): string | undefined => text?.replace(/[{()}]/g, '');

export function toTitleCase(text?: string): string {
  return text?.replace(/[\p{L}\p{N}_]\S*/gu, (word) => capitalize(word.toLowerCase())) ?? '';
}

/** Capitalises the first letter, also after a quotation mark. */
export const capitalize = (text: string): string =>
  text.replace(/^[\p{P}\s]*\p{L}/u, (beginning) => beginning.toUpperCase());

/** Capitalises each word and keeps the other letters: "with AI" becomes "With AI". */
export const capitalizeWords = (text: string): string => text.replace(/[\p{L}\p{M}\p{N}'’]+/gu, capitalize);

/** Splits a text at its asterisks. Items with an odd index were between two asterisks, and screens emphasise them. */
export function getAsteriskStringArray(text?: string | null): string[] {
  const whole = text ?? '';
  const pieces = whole.split('*');
  return pieces.length > 2 ? pieces : [whole];
}

/** Replaces every `{name}` that has a value. */
export function replaceStringValues(text: string, values: Readonly<Record<string, string | number>>): string {
  return Object.entries(values).reduce(
    (filled, [name, value]) => filled.replaceAll(`{${name}}`, () => String(value)),
    text,
  );
}

export const simplePluralizeWord = (word: string, count: number): string => (count < 2 ? word : `${word}s`);

/** Returns a count with its word, such as "3 recipes". */
export const countWithNoun = (word: string, count = 0): string =>
  `${count} ${simplePluralizeWord(word, count)}`;

const encoder = new TextEncoder();

/** Returns the length in UTF-8 bytes. Appliances limit their names to a number of bytes. */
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

/**
 * Replaces typographic punctuation. Phone keyboards insert it automatically, but the displays of appliances can't show
 * it.
 */
export const convertIosSmartPunctuation = (text: string): string =>
  text.replace(/[‘’‚‛“”„‟–—…]/g, (mark) => PLAIN_PUNCTUATION[mark] ?? mark);

/** Whether a name has no line breaks or control characters, so that it can be shown on one line. */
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
  // Split by code points, so that an emoji isn't cut in half.
  return [first, last].map((name) => [...(name ?? '')][0] ?? '').join('');
}
