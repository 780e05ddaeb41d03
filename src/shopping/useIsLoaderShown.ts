import { useEffect, useState } from 'react';

const LOADER_MS = 1000;
/** Time after which the placeholder disappears if the basket is known. A working service responds faster. */
const SILENCE_MS = 3000;

/**
 * Whether to show a placeholder instead of the basket: when the page opens, and while the whole basket changes. If the
 * basket is known, the placeholder disappears after a short time, even on a stalled network.
 */
export function useIsLoaderShown(isBusy: boolean, isKnown = false): boolean {
  const [isShown, setShown] = useState(true);
  const [wasBusy, setWasBusy] = useState(isBusy);
  if (isBusy !== wasBusy) {
    setWasBusy(isBusy);
    if (isBusy) setShown(true);
  }
  const isStuck = isBusy && !isKnown;
  useEffect(() => {
    if (isStuck || !isShown) return;
    const timer = setTimeout(() => setShown(false), isBusy ? SILENCE_MS : LOADER_MS);
    return () => clearTimeout(timer);
  }, [isStuck, isBusy, isShown]);
  return isShown;
}
