import { Dimensions } from 'react-native';
import { onTestFinished } from 'vitest';

interface Fiber {
  type: unknown;
  memoizedProps?: { maxFontSizeMultiplier?: number | null };
  return: Fiber | null;
  /** React's other copy of the view, from the render before or after. */
  alternate: Fiber | null;
}

const readLimit = (fiber: Fiber | null) =>
  fiber?.memoizedProps?.maxFontSizeMultiplier || Number.POSITIVE_INFINITY;

/** Returns how much a text may grow. Browsers ignore this limit, so read it from the text's properties. */
function getGrowthLimit(text: HTMLElement): number {
  const key = Object.keys(text).find((name) => name.startsWith('__reactFiber$'));
  let fiber = key && (text as unknown as Record<string, Fiber>)[key]?.return;
  while (fiber && typeof fiber.type !== 'string') {
    // Views that measure their space set a limit only after that, so check both copies.
    const limit = Math.min(readLimit(fiber), readLimit(fiber.alternate));
    if (limit < Number.POSITIVE_INFINITY) return limit;
    fiber = fiber.return;
  }
  return Number.POSITIVE_INFINITY;
}

/** Enlarges all texts on the page, as phones do for their text size setting. Browsers have no such setting. */
export function enlargeTexts(growth: number): void {
  const getFactor = (text: HTMLElement) => Math.min(growth, getGrowthLimit(text));
  const texts = [...document.querySelectorAll<HTMLElement>('[dir="auto"], [dir="auto"] span')].filter(
    // Skip texts that were enlarged for an earlier picture, unless their limit has changed.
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

/** Sets the phone's text size that the views of this test read. */
export function setTextSize(growth: number): void {
  const setScale = (fontScale: number) => Object.assign(Dimensions.get('window'), { fontScale });
  setScale(growth);
  // A busy browser may report the window's size late, and reset the text size with it.
  const changes = Dimensions.addEventListener('change', () => setScale(growth));
  onTestFinished(() => {
    changes.remove();
    setScale(1);
  });
}

/** Whether a text that can't shrink pushes its neighbours out of their row. */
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

/**
 * Returns the texts that don't fit: cut off by an ellipsis, their box or the window, or too long for their neighbours.
 */
export function findCutTexts(): string[] {
  return [...document.querySelectorAll<HTMLElement>('[dir="auto"]')]
    .filter((text) => {
      const { left, right } = text.getBoundingClientRect();
      const isOutside = left < -1 || right > window.innerWidth + 1;
      // Skip texts that are only for screen readers.
      if (text.clientWidth <= 1) return false;
      return (
        text.scrollWidth > text.clientWidth + 1 ||
        text.scrollHeight > text.clientHeight + 1 ||
        pushesOut(text) ||
        // Sliders and inert views may have parts outside the window that slide in later. Hidden copies are only
        // measured.
        (isOutside && !text.closest('[role="slider"], [inert], [aria-hidden="true"]'))
      );
    })
    .map((text) => text.textContent ?? '');
}

/**
 * Matches a word or a number. Parts of addresses and of technical names don't count, because they may break anywhere.
 */
const WORD = /(?<![\p{L}\d@._:])(?:[\p{L}’'°]+|\d+[.,:\d]*\d)(?![\p{L}\d@_:]|\.\p{L})/gu;

/** Returns the words that are broken across two lines, without a hyphenation mark at that place. */
export function findBrokenWords(): string[] {
  const isForScreenReaders = (text: HTMLElement) => text.clientWidth <= 1;
  const texts = [...document.querySelectorAll<HTMLElement>('[dir="auto"]')].filter(
    (text) => !isForScreenReaders(text),
  );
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
