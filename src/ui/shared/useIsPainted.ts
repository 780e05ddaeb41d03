import { useEffect, useState } from 'react';

/**
 * Whether the browser or the phone has painted the first content of a view. Use it to delay content that isn't visible
 * at first, for example below the window. Set `isReady` to false while the view has nothing to show yet.
 */
export function useIsPainted(isReady = true): boolean {
  const [isPainted, setPainted] = useState(false);
  useEffect(() => {
    if (!isReady) return;
    let timer: ReturnType<typeof setTimeout>;
    // The frame is painted after this callback, so wait for the next task.
    const frame = requestAnimationFrame(() => {
      timer = setTimeout(() => setPainted(true));
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [isReady]);
  return isPainted;
}
