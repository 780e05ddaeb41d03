import { useEffect, useEffectEvent } from 'react';

const ERROR_MS = 5000;

/** Clears an error after a while. Each new error is shown for the full time. */
export function useErrorTimeout(error: string | undefined, clear: () => void): void {
  const forget = useEffectEvent(clear);
  useEffect(() => {
    if (!error) return;
    const timer = setTimeout(() => forget(), ERROR_MS);
    return () => clearTimeout(timer);
  }, [error]);
}
