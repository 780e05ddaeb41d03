import { Dimensions } from 'react-native';
import { onTestFinished } from 'vitest';

interface Fiber {
  type: unknown;
  memoizedProps?: { maxFontSizeMultiplier?: number | null };
  return: Fiber | null;
  /** The same view as it was drawn before, or since. */
  alternate: Fiber | null;
}

const readLimit = (fiber: Fiber | null) =>
  fiber?.memoizedProps?.maxFontSizeMultiplier || Number.POSITIVE_INFINITY;

/** How far a text grows at most. Phones know of it, and browsers only by the properties that it was drawn with. */
function getGrowthLimit(text: HTMLElement): number {
  const key = Object.keys(text).find((name) => name.startsWith('__reactFiber$'));
  let fiber = key && (text as unknown as Record<string, Fiber>)[key]?.return;
  while (fiber && typeof fiber.type !== 'string') {
    // A view that measures its room limits its texts only then.
    const limit = Math.min(readLimit(fiber), readLimit(fiber.alternate));
    if (limit < Number.POSITIVE_INFINITY) return limit;
    fiber = fiber.return;
  }
  return Number.POSITIVE_INFINITY;
}

/** Browsers don't have the phone's text size: this draws the texts that are there as a phone set to it would. */
export function enlargeTexts(growth: number): void {
  const getFactor = (text: HTMLElement) => Math.min(growth, getGrowthLimit(text));
  const texts = [...document.querySelectorAll<HTMLElement>('[dir="auto"], [dir="auto"] span')].filter(
    // What stays on the page from one picture to the next is large already, unless its room has been measured since.
    (text) => Number(text.dataset.enlarged ?? 1) !== getFactor(text),
  );
  const sizes = texts.map((text) => {
    const { fontSize, lineHeight, letterSpacing } = getComputedStyle(text);
    return { fontSize, lineHeight, letterSpacing };
  });
  for (const [index, text] of texts.entries()) {
    const factor = getFactor(text);
    const change = factor / Number(text.dataset.enlarged ?? 1);
    text.dataset.enlarged = String(factor);
    for (const [name, size] of Object.entries(sizes[index] ?? {})) {
      const points = Number.parseFloat(size);
      if (points) Object.assign(text.style, { [name]: `${points * change}px` });
    }
  }
}

/** Makes the views of this test count with the phone's text size. */
export function setTextSize(growth: number): void {
  const setScale = (fontScale: number) => Object.assign(Dimensions.get('window'), { fontScale });
  setScale(growth);
  // A busy browser tells late of the window's new size, and of its own text size with it.
  const changes = Dimensions.addEventListener('change', () => setScale(growth));
  onTestFinished(() => {
    changes.remove();
    setScale(1);
  });
}

/** Whether a text that doesn't shrink leaves what stands beside it in a row no room there. */
function pushesOut(text: HTMLElement): boolean {
  const row = text.parentElement;
  if (!row || getComputedStyle(text).flexShrink !== '0') return false;
  const { display, flexDirection, flexWrap, paddingRight } = getComputedStyle(row);
  if (display !== 'flex' || flexDirection !== 'row' || flexWrap === 'wrap') return false;
  const end = row.getBoundingClientRect().right - Number.parseFloat(paddingRight) + 1;
  return [...row.children].some(
    (child) => getComputedStyle(child).position !== 'absolute' && child.getBoundingClientRect().right > end,
  );
}

/** The texts that don't fit: cut by an ellipsis, by their box, or by the side of the window, or too long for their neighbours. */
export function findCutTexts(): string[] {
  return [...document.querySelectorAll<HTMLElement>('[dir="auto"]')]
    .filter((text) => {
      const { left, right } = text.getBoundingClientRect();
      const isOutside = left < -1 || right > window.innerWidth + 1;
      // Only for those who hear the page.
      if (text.clientWidth <= 1) return false;
      return (
        text.scrollWidth > text.clientWidth + 1 ||
        text.scrollHeight > text.clientHeight + 1 ||
        pushesOut(text) ||
        // What a row of choices has beside its middle slides in, as does what can't be reached yet. A hidden copy is only measured.
        (isOutside && !text.closest('[role="slider"], [inert], [aria-hidden="true"]'))
      );
    })
    .map((text) => text.textContent ?? '');
}

/** A word or a number. Parts of addresses and names that machines give may end a line anywhere. */
const WORD = /(?<![\p{L}\d@._:])(?:[\p{L}’'°]+|\d+[.,:\d]*\d)(?![\p{L}\d@_:]|\.\p{L})/gu;

/** The words that begin on one line and end on the next, though nothing in them says where they may be divided. */
export function findBrokenWords(): string[] {
  const isHeard = (text: HTMLElement) => text.clientWidth <= 1;
  const texts = [...document.querySelectorAll<HTMLElement>('[dir="auto"]')].filter((text) => !isHeard(text));
  return texts.flatMap((text) => {
    const pieces = [...text.childNodes].filter((node) => node instanceof Text);
    return pieces.flatMap((piece) =>
      [...piece.data.matchAll(WORD)].flatMap(({ 0: word, index }) => {
        const range = document.createRange();
        range.setStart(piece, index);
        range.setEnd(piece, index + word.length);
        const lines = new Set(
          [...range.getClientRects()].filter(({ width }) => width > 0).map(({ top }) => top),
        );
        return lines.size > 1 ? `${word} (broken)` : [];
      }),
    );
  });
}
