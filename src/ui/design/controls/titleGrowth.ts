/** The margins of the screen. */
const BESIDE_TITLE = 32;
/** In heights of the font. */
const CAPITAL_WIDTH = 0.66;
const LETTER_WIDTH = 0.52;
const WIDE_LETTER_WIDTH = 0.85;

function getLetterWidth(letter: string): number {
  if ('mwMW'.includes(letter)) return WIDE_LETTER_WIDTH;
  return letter === letter.toLowerCase() ? LETTER_WIDTH : CAPITAL_WIDTH;
}
const getWidth = (word: string) => [...word].reduce((width, letter) => width + getLetterWidth(letter), 0);

/** How far a text may grow until its longest word fills the line. */
export function getWordGrowth(text: string, fontSize: number, room: number): number {
  const widest = Math.max(...text.split(/[\s-]/).map(getWidth)) * fontSize;
  return Math.max(room / widest, 1);
}

export const getTitleGrowth = (title: string, fontSize: number, windowWidth: number): number =>
  getWordGrowth(title, fontSize, windowWidth - BESIDE_TITLE);

/** Of the regular font, in heights of it. */
const CHARACTER_WIDTH = 0.48;

/** How far a text may grow that has a single line. */
export const getLineGrowth = (text: string, fontSize: number, room: number): number =>
  Math.max(room / (text.length * CHARACTER_WIDTH * fontSize), 1);
