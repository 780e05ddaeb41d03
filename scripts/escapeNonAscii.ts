const escapeLetter = (letter: string) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`;

/**
 * Escapes all non-ASCII characters. A single one can make browsers store the whole code with two bytes per character.
 */
export const escapeNonAscii = (code: string) => code.replace(/[\u0080-\uffff]/g, escapeLetter);
