/** The margins of the screen. */
const BESIDE_TITLE = 32;
/** In heights of the font. */
const CAPITAL_WIDTH = 0.66;
const LETTER_WIDTH = 0.52;

const getWidth = (word: string) =>
  [...word].reduce(
    (width, letter) => width + (letter === letter.toLowerCase() ? LETTER_WIDTH : CAPITAL_WIDTH),
    0,
  );

/** How far a large title may grow: its longest word keeps to one line. */
export function getTitleGrowth(title: string, fontSize: number, windowWidth: number): number {
  const widest = Math.max(...title.split(/\s/).map(getWidth)) * fontSize;
  return Math.max((windowWidth - BESIDE_TITLE) / widest, 1);
}

/** Of the regular font, in heights of it. */
const CHARACTER_WIDTH = 0.48;

/** How far a text may grow that has a single line. */
export const getLineGrowth = (text: string, fontSize: number, room: number): number =>
  Math.max(room / (text.length * CHARACTER_WIDTH * fontSize), 1);
