import { useEffect, useEffectEvent } from 'react';

/** Maximum time that a sheet takes to close, in ms. */
const CLOSING_LIMIT_MS = 1000;

/**
 * Calls `end` if a sheet that should close is still there after a second. If the user drags a closing sheet, it goes up
 * again, and would otherwise block the whole app.
 */
export function useClosingLimit(isOpen: boolean, end: (() => void) | undefined): void {
  const endNow = useEffectEvent(() => end?.());
  useEffect(() => {
    if (isOpen) return;
    const timer = setTimeout(() => endNow(), CLOSING_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isOpen]);
}
