import type { ScrollViewInstance } from 'react-native';

/**
 * The page scrolls while the finger is less than `EDGE` points away from its upper or lower edge. For each point that
 * the finger is closer, it scrolls `SPEED` points more per frame.
 */
const EDGE = 72;
const SPEED = 0.2;

interface Options {
  scrollView: ScrollViewInstance;
  /** Returns the finger's position in the window. */
  getFingerY: () => number;
  onScroll: (distance: number) => void;
}

/**
 * Scrolls a page while a finger that holds a row is near the upper or lower edge. Returns a function that stops this.
 */
export function scrollAtEdges({ scrollView, getFingerY, onScroll }: Options): () => void {
  const start = scrollView.scrollTop;
  const end = Math.max(scrollView.scrollHeight - scrollView.clientHeight, 0);
  const step = () => {
    const { top, bottom } = scrollView.getBoundingClientRect();
    const y = getFingerY();
    const reach = Math.min(y - top - EDGE, 0) + Math.max(y - bottom + EDGE, 0);
    const next = Math.min(Math.max(scrollView.scrollTop + reach * SPEED, 0), end);
    if (reach !== 0 && next !== scrollView.scrollTop) {
      scrollView.scrollTo({ y: next, animated: false });
      onScroll(next - start);
    }
    frame = requestAnimationFrame(step);
  };
  let frame = requestAnimationFrame(step);
  return () => cancelAnimationFrame(frame);
}
