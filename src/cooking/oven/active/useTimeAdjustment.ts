import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useOvenCommand } from '../useOvenCommand';
import { type CookAnalytics, logCookClick } from './logCookClick';
import type { OvenCookIds } from './useToafActiveCook';

/** Presses that follow each other so quickly go out as one. */
const COLLECT_MS = 500;

interface Cook extends OvenCookIds {
  analytics: CookAnalytics | undefined;
}

/** Changes the time of a cook by some seconds at each press, and says by how many the time has to be shown different. */
export function useTimeAdjustment({ deviceId, processId, analytics }: Cook) {
  const { adjustTime } = useSliceActions('Device');
  const command = useOvenCommand(deviceId);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** Seconds that were pressed, and those that the oven was told but has not answered yet. */
  const [pressed, setPressed] = useState<number>();
  const [told, setTold] = useState<number>();
  const [isDue, setDue] = useState(false);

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
    if (!command.error) return;
    clearTimeout(timer.current);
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
      setPressed((sum = 0) => sum + seconds);
      setDue(false);
      clearTimeout(timer.current);
      timer.current = setTimeout(setDue, COLLECT_MS, true);
    },
    shift: (pressed ?? 0) + (isAnswered ? 0 : (told ?? 0)),
  };
}
