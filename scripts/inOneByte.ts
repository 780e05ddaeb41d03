const escapeLetter = (letter: string) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`;

/** The same code in letters of one byte each: a single longer one makes a browser keep all of them as longer ones. */
export const inOneByte = (code: string) => code.replace(/[\u0080-\uffff]/g, escapeLetter);
