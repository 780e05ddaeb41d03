import { type PropsWithChildren, useEffect, useState } from 'react';

/** What comes sooner needs nothing in its place, and to draw that would only hold it up. */
const WAITING_MS = 250;

/** Shows the placeholder of a page when somebody has waited for a moment. */
export function Late({ children }: PropsWithChildren) {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), WAITING_MS);
    return () => clearTimeout(timer);
  }, []);
  return isLate && children;
}
