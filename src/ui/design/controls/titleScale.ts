/** Total width of the screen's margins to the left and right of a title, in points. */
const BESIDE_TITLE = 32;
/** Average widths of letters, as fractions of the font size. */
const CAPITAL_WIDTH = 0.66;
const LETTER_WIDTH = 0.52;
const WIDE_LETTER_WIDTH = 0.85;

function getLetterWidth(letter: string): number {
  if ('mwMW'.includes(letter)) return WIDE_LETTER_WIDTH;
  return letter === letter.toLowerCase() ? LETTER_WIDTH : CAPITAL_WIDTH;
}
const getWidth = (word: string) => [...word].reduce((width, letter) => width + getLetterWidth(letter), 0);

/** Returns how far a text may be enlarged until its longest word fills the line, as a factor of at least 1. */
export function getMaxWordScale(text: string, fontSize: number, room: number): number {
  const widest = Math.max(...text.split(/[\s-]/).map(getWidth)) * fontSize;
  return Math.max(room / widest, 1);
}

export const getMaxTitleScale = (title: string, fontSize: number, windowWidth: number): number =>
  getMaxWordScale(title, fontSize, windowWidth - BESIDE_TITLE);

/** Average width of a character in the regular font, as a fraction of the font size. */
const CHARACTER_WIDTH = 0.48;

/** Returns how far a text may be enlarged until it fills a single line, as a factor of at least 1. */
export const getMaxLineScale = (text: string, fontSize: number, room: number): number =>
  Math.max(room / (text.length * CHARACTER_WIDTH * fontSize), 1);
