import { useEffect, useRef } from 'react';
import { useStableCallback } from '@/ui/shared/useStableCallback';

const REPEAT_MS = 200;

/** Returns functions that start and stop repeating an action, for a button that can be held. */
export function useHoldToRepeat<Button>(action: (button: Button) => void) {
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  useEffect(() => () => clearInterval(timer.current), []);
  const again = useStableCallback(action);
  return {
    start(button: Button) {
      clearInterval(timer.current);
      timer.current = setInterval(again, REPEAT_MS, button);
    },
    /** Returns whether the action was being repeated. */
    stop(): boolean {
      const wasOn = timer.current !== undefined;
      clearInterval(timer.current);
      timer.current = undefined;
      return wasOn;
    },
  };
}
