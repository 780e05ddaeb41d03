import { useEffect, useEffectEvent, useRef } from 'react';

/** Maximum time that a sheet takes to close, in ms. */
const CLOSING_LIMIT_MS = 1000;

/**
 * Returns the function to call when a sheet has closed. It calls `onClosed` once until `isOpen` changes.
 *
 * If the sheet should close but is still there after a second, `onClosed` is called anyway: if the user drags a closing
 * sheet, it goes up again, and would otherwise block the whole app.
 */
export function useClosedOnce(isOpen: boolean, onClosed: (() => void) | undefined): () => void {
  const hasClosed = useRef(false);
  const close = () => {
    if (hasClosed.current) return;
    hasClosed.current = true;
    onClosed?.();
  };
  const closeNow = useEffectEvent(close);
  useEffect(() => {
    // If the owner sets `isOpen` to false only some time after `onClosed`, it must be told again: the closed sheet may
    // still be there and would block the whole app.
    hasClosed.current = false;
    if (isOpen) return;
    const timer = setTimeout(() => closeNow(), CLOSING_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isOpen]);
  return close;
}
