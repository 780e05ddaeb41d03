import { useEffect, useRef } from 'react';
import { useStableCallback } from '@/ui/shared/useStableCallback';

/** Delay before the list scrolls, so that the list has added the new comment. */
const WAIT_MS = 500;

/** Returns a function that scrolls to a comment that was just sent. */
export function useScrollAfterSend(scroll: () => void): () => void {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const scrollNow = useStableCallback(scroll);
  return () => {
    clearTimeout(timer.current);
    timer.current = setTimeout(scrollNow, WAIT_MS);
  };
}
