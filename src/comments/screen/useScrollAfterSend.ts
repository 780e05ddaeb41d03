import { useEffect, useRef } from 'react';
import { useStable } from '@/ui/shared/useStable';

/** The comment first takes its place. */
const WAIT_MS = 500;

/** Gives the function that scrolls to a comment that was just sent. */
export function useScrollAfterSend(scroll: () => void): () => void {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const goThere = useStable(scroll);
  return () => {
    clearTimeout(timer.current);
    timer.current = setTimeout(goThere, WAIT_MS);
  };
}
