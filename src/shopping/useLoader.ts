import { useEffect, useState } from 'react';

const LOADER_MS = 1000;
/** Longer than a service takes that answers. */
const SILENCE_MS = 3000;

/**
 * Holds the placeholder until the list has come to rest: at first, and with each change of the whole basket. A list that is known
 * comes back soon, also in a network that hangs.
 */
export function useLoader(isBusy: boolean, isKnown = false): boolean {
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
