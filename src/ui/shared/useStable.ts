import { useCallback, useLayoutEffect, useRef } from 'react';

/** A function that stays the same between drawings and does what the latest drawing gave. Not for use while drawing. */
export function useStable<Args extends unknown[]>(
  callback: (...args: Args) => void,
): (...args: Args) => void {
  const latest = useRef(callback);
  useLayoutEffect(() => {
    latest.current = callback;
  });
  return useCallback((...args) => {
    // Not handed on: what an owner's function happens to return would become an effect's clean-up and fail there.
    latest.current(...args);
  }, []);
}
