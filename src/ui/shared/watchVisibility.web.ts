import type { WatchVisibility } from './watchVisibility';

/**
 * Visible fraction from which a view counts as completely visible. Less than 1, because parts of a pixel may be
 * missing.
 */
const WHOLE = 0.99;

function createWatcher(threshold: number) {
  const watched = new WeakMap<Element, (isInWindow: boolean) => void>();
  let observer: IntersectionObserver | undefined;
  return (element: Element, onChange: (isInWindow: boolean) => void) => {
    observer ??= new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting, intersectionRatio } of entries) {
          watched.get(target)?.(isIntersecting && intersectionRatio >= threshold);
        }
      },
      { threshold },
    );
    watched.set(element, onChange);
    observer.observe(element);
    return () => observer?.unobserve(element);
  };
}

const watchPart = createWatcher(0);
const watchWhole = createWatcher(WHOLE);

export const watchVisibility: WatchVisibility = (view, onChange, isWhole = false) =>
  (isWhole ? watchWhole : watchPart)(view as unknown as Element, onChange);
