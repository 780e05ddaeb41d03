import { useEffect, useState } from 'react';

const LOADER_MS = 1000;

/** Holds the placeholder until the list has come to rest: at first, and with each change of the whole basket. */
export function useLoader(isBusy: boolean): boolean {
  const [isShown, setShown] = useState(true);
  if (isBusy && !isShown) setShown(true);
  useEffect(() => {
    if (isBusy || !isShown) return;
    const timer = setTimeout(() => setShown(false), LOADER_MS);
    return () => clearTimeout(timer);
  }, [isBusy, isShown]);
  return isShown;
}
