import { useCallback, useLayoutEffect, useRef } from 'react';

/**
 * Returns a function that stays the same in every render and calls the latest `callback`. Don't call it while
 * rendering.
 */
export function useStableCallback<Args extends unknown[]>(
  callback: (...args: Args) => void,
): (...args: Args) => void {
  const latest = useRef(callback);
  useLayoutEffect(() => {
    latest.current = callback;
  });
  return useCallback((...args) => {
    // Don't return the result of `callback`. An effect would take it for its clean-up function and fail.
    latest.current(...args);
  }, []);
}
