import { useEffect, useEffectEvent, useRef } from 'react';

/** Tells when a request that ran while the view was open has ended, well or not. */
export function useFinished(isRunning: boolean, onFinished: () => void) {
  const wasRunning = useRef(isRunning);
  const tell = useEffectEvent(onFinished);
  useEffect(() => {
    if (wasRunning.current && !isRunning) tell();
    wasRunning.current = isRunning;
  }, [isRunning]);
}
