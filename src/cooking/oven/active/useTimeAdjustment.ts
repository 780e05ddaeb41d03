import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { type Reading, readTime } from '../cards/smoothClock';
import { useOvenCommand } from '../useOvenCommand';
import { type CookAnalytics, logCookClick } from './logCookClick';
import type { OvenCookIds } from './useToafActiveCook';

/** Presses that follow each other so quickly go out as one. */
const COLLECT_MS = 500;

interface Cook extends OvenCookIds {
  /** Seconds that are left of the cook, as it was reported at `processTimestamp` (ms). */
  reading: Reading;
  analytics: CookAnalytics | undefined;
}

/** What the clock stood on when somebody began to change it, and the seconds that the oven has agreed to since. */
interface Change {
  from: Reading;
  agreed: number;
}

/**
 * Changes the time of a cook by some seconds at each press, and says how long it then takes. The oven's answer and its
 * report with the new time come one after the other, in either order: until both are there the clock goes on from where
 * it stood.
 */
export function useTimeAdjustment({ deviceId, processId, reading, analytics }: Cook) {
  const { adjustTime } = useSliceActions('Device');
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

  function tell(adjust: number) {
    adjustTime({ deviceId, sessionId: processId, adjust, requestId: command.getId() });
    logCookClick(analytics, {
      component_name: ComponentNames.edit_active_cook,
      extra_attributes: { adjust },
    });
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
    setTold(undefined);
    setAnsweredAfter(reading.processTimestamp);
    if (!command.error) {
      setChange((last) => last && { ...last, agreed: last.agreed + (told ?? 0) });
      return;
    }
    clearTimeout(timer.current);
    setChange(undefined);
    setPressed(undefined);
    setDue(false);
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
      timer.current = setTimeout(setDue, COLLECT_MS, true);
    },
    /** Seconds as of the latest report. */
    remainingTime: running
      ? readTime(running.from, reading.processTimestamp) + running.agreed + (told ?? 0) + (pressed ?? 0)
      : reading.remainingTime,
  };
}
