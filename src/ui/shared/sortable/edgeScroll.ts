import type { ScrollViewInstance } from 'react-native';

/** How near to an edge (points) a finger scrolls on, and how much faster it does with each point nearer. */
const EDGE = 72;
const SPEED = 0.2;

interface Options {
  scrollView: ScrollViewInstance;
  /** Where the finger is in the window. */
  getFingerY: () => number;
  onScroll: (distance: number) => void;
}

/** Scrolls while a finger that holds something is near the upper or lower edge; answers how to stop. */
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
