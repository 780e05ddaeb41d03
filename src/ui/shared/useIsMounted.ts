import { useEffect, useRef } from 'react';

/** Returns a function that returns whether the view is still mounted. Call it after waiting for something. */
export function useIsMounted(): () => boolean {
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  return () => isShown.current;
}
