import { Dimensions } from 'react-native';
import { onTestFinished, vi } from 'vitest';

/** Browsers don't have the phone's text size: this draws the texts that are there as a phone set to it would. */
export function enlargeTexts(growth: number): void {
  const texts = [...document.querySelectorAll<HTMLElement>('[dir="auto"], [dir="auto"] span')].filter(
    // What stays on the page from one picture to the next is large already.
    ({ dataset }) => !dataset.enlarged,
  );
  const sizes = texts.map((text) => {
    const { fontSize, lineHeight, letterSpacing } = getComputedStyle(text);
    return { fontSize, lineHeight, letterSpacing };
  });
  for (const [index, text] of texts.entries()) {
    text.dataset.enlarged = 'true';
    for (const [name, size] of Object.entries(sizes[index] ?? {})) {
      const points = Number.parseFloat(size);
      if (points) Object.assign(text.style, { [name]: `${points * growth}px` });
    }
  }
}

/** Makes the views of this test count with the phone's text size. */
export function setTextSize(growth: number): void {
  const { width, height } = Dimensions.get('window');
  const spy = vi.spyOn(Dimensions, 'get').mockReturnValue({ width, height, scale: 1, fontScale: growth });
  onTestFinished(() => spy.mockRestore());
}

/** The texts that don't fit: cut by an ellipsis, by their box, or by the side of the window. */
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
        // What a row of choices has beside its middle slides in, as does what can't be reached yet. A hidden copy is only measured.
        (isOutside && !text.closest('[role="slider"], [inert], [aria-hidden="true"]'))
      );
    })
    .map((text) => text.textContent ?? '');
}
