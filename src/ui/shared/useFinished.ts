import { useEffect, useEffectEvent, useRef } from 'react';

/**
 * Calls `onFinished` when something ends, for example a request, whether successful or not. The view must have been
 * mounted while it was running.
 */
export function useFinished(isRunning: boolean, onFinished: () => void) {
  const wasRunning = useRef(isRunning);
  const reportFinished = useEffectEvent(onFinished);
  useEffect(() => {
    if (wasRunning.current && !isRunning) reportFinished();
    wasRunning.current = isRunning;
  }, [isRunning]);
}
