import { getRandomValues } from 'expo-crypto';

const DIGITS_AND_LETTERS = '0123456789abcdefghijklmnopqrstuvwxyz';

/**
 * Random bytes from this value on are skipped. Otherwise the first characters of the alphabet would be chosen more
 * often.
 */
const FAIR_BYTES = 256 - (256 % DIGITS_AND_LETTERS.length);

/** Returns a number with nine digits. It fits into a signed 32-bit integer. */
export function randomNumber(): number {
  const [value = 0] = getRandomValues(new Uint32Array(1));
  return 100_000_000 + (value % 900_000_000);
}

/** Returns random digits and lower-case letters. */
export function randomText(length: number): string {
  let text = '';
  while (text.length < length) {
    for (const byte of getRandomValues(new Uint8Array(length))) {
      if (byte < FAIR_BYTES && text.length < length)
        text += DIGITS_AND_LETTERS[byte % DIGITS_AND_LETTERS.length];
    }
  }
  return text;
}

/** Returns a random UUID. The browser's own `randomUUID` is missing on pages loaded over plain HTTP. */
export function randomUuid(): string {
  const bytes = getRandomValues(new Uint8Array(16));
  bytes[6] = ((bytes[6] ?? 0) & 0x0f) | 0x40;
  bytes[8] = ((bytes[8] ?? 0) & 0x3f) | 0x80;
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}
