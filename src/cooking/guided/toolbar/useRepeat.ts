import { useEffect, useRef } from 'react';
import { useStable } from '@/ui/shared/useStable';

const REPEAT_MS = 200;

/** Does the same again and again while a finger rests on a button. */
export function useRepeat<Button>(act: (button: Button) => void) {
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  useEffect(() => () => clearInterval(timer.current), []);
  const again = useStable(act);
  return {
    start(button: Button) {
      clearInterval(timer.current);
      timer.current = setInterval(again, REPEAT_MS, button);
    },
    /** Says whether it had begun. */
    stop(): boolean {
      const wasOn = timer.current !== undefined;
      clearInterval(timer.current);
      timer.current = undefined;
      return wasOn;
    },
  };
}
