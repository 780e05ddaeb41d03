import { useEffect, useEffectEvent } from 'react';

/** How long an error is shown. */
const ERROR_MS = 5000;

/** Clears an error after a while; each new one has the whole time. */
export function useErrorLimit(error: string | undefined, clear: () => void): void {
  const forget = useEffectEvent(clear);
  useEffect(() => {
    if (!error) return;
    const timer = setTimeout(() => forget(), ERROR_MS);
    return () => clearTimeout(timer);
  }, [error]);
}
