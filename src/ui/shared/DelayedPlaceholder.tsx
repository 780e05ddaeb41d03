import { type PropsWithChildren, useEffect, useState } from 'react';

/**
 * Delay before the placeholder appears, in ms. Content that arrives sooner needs none, and rendering one would only
 * delay it.
 */
const DELAY_MS = 250;

/** Shows a page's placeholder if the content takes longer than a moment. */
export function DelayedPlaceholder({ children }: PropsWithChildren) {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  return isLate && children;
}
