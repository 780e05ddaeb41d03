import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { readTime, type TimerReading } from './cards/smoothClock';
import { useOvenCommand } from './useOvenCommand';

interface Cook {
  deviceId: string;
  processId: string;
  /** Seconds that are left of the cook, as it was reported at `processTimestamp` (ms). */
  reading: TimerReading;
  /** The food is done, and cooks on for what is added. */
  isDone?: boolean;
  /** It takes the time that it shall still cook, not the change. */
  isCooker?: boolean;
  /** Presses that follow each other so quickly go out as one. */
  collectMs: number;
  onTold?: (seconds: number) => void;
  onRefused?: (seconds: number) => void;
}

/** What the clock stood on when somebody began to change it, and the seconds that the oven has agreed to since. */
interface Change {
  from: TimerReading;
  agreed: number;
}

/**
 * Changes the time of a cook by some seconds at each press, and says how long it then takes. What the oven was told and
 * what was pressed since are two numbers: its answer settles only the first. Its answer and its report with the new time
 * come one after the other, in either order: until both are there the clock goes on from where it stood.
 */
export function useTimeAdjustment({ deviceId, processId, reading, collectMs, ...cook }: Cook) {
  const { adjustTime, addTime, updateCook } = useSliceActions('Device');
  const command = useOvenCommand(deviceId);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** Seconds that were pressed, and those that the oven was told but has not answered yet. */
  const [pressed, setPressed] = useState<number>();
  const [told, setTold] = useState<number>();
  const [isDue, setDue] = useState(false);
  const [change, setChange] = useState<Change>();
  /** Which report was the latest one when the oven answered. */
  const [answeredAfter, setAnsweredAfter] = useState<number>();
  const isOpen = pressed !== undefined || told !== undefined || answeredAfter === reading.processTimestamp;
  const running = isOpen ? change : undefined;

  function tell(seconds: number) {
    if (cook.isCooker) {
      const { from, agreed } = running ?? { from: reading, agreed: 0 };
      const cooking_time = Math.max(0, readTime(from, Date.now()) + agreed + seconds);
      updateCook({ deviceId, requestId: command.getId('v1'), data: { cooking_time } });
      return;
    }
    const target = { deviceId, sessionId: processId, requestId: command.getId() };
    if (cook.isDone) addTime({ ...target, duration: seconds });
    else adjustTime({ ...target, adjust: seconds });
    cook.onTold?.(seconds);
  }

  const tellPressed = useEffectEvent(() => {
    if (pressed === undefined) return;
    tell(pressed);
    setTold(pressed);
    setPressed(undefined);
    setDue(false);
  });
  // What is pressed before the answer waits for it: the oven counts each command.
  const canTell = isDue && told === undefined;
  useEffect(() => {
    if (canTell) tellPressed();
  }, [canTell]);

  const isAnswered = told !== undefined && command.isAnswered;
  const hearAnswer = useEffectEvent(() => {
    const seconds = told ?? 0;
    setTold(undefined);
    setAnsweredAfter(reading.processTimestamp);
    if (command.error) cook.onRefused?.(seconds);
    else setChange((last) => last && { ...last, agreed: last.agreed + seconds });
  });
  useEffect(() => {
    if (isAnswered) hearAnswer();
  }, [isAnswered]);

  // Whoever leaves right after a press wants it all the same, unless the cook has ended.
  const leave = useEffectEvent(() => {
    clearTimeout(timer.current);
    if (pressed !== undefined && uniqueProcessSelector(getStore().getState(), { processId })) tell(pressed);
  });
  useEffect(() => () => leave(), []);

  return {
    adjust(seconds: number) {
      if (!running) setChange({ from: reading, agreed: 0 });
      setPressed((sum = 0) => sum + seconds);
      setDue(false);
      clearTimeout(timer.current);
      timer.current = setTimeout(setDue, collectMs, true);
    },
    /** Doesn't wait for another press. */
    send() {
      clearTimeout(timer.current);
      setDue(true);
    },
    /** Seconds as of the latest report. */
    remainingTime: running
      ? readTime(running.from, reading.processTimestamp) + running.agreed + (told ?? 0) + (pressed ?? 0)
      : reading.remainingTime,
  };
}
