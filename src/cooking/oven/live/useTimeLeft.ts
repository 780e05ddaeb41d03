import { useState } from 'react';
import { SessionCookingState } from '@/base/catalogue/ovenStates';
import type { CookSettingsChange, OnSettingsChange, OvenCookSettings } from '@/cooking/oven/settings/types';
import type { CookingSession } from '@/state/device/cookReports';
import { useStable } from '@/ui/shared/useStable';

/**
 * Seconds that are left of what runs. A time that was just chosen shows at once: the oven first agrees to it and only then
 * reports how long it takes.
 */
export function useTimeLeft(
  session: CookingSession | undefined,
  { cooking_methods }: OvenCookSettings,
  change: OnSettingsChange,
) {
  const [choice, setChoice] = useState<{ chosen: number; left?: number; total?: number }>();
  const left = session?.state === SessionCookingState.COOKING ? session.state_remaining_time : undefined;
  const running = cooking_methods.findIndex(({ method_id }) => method_id === session?.method_id);
  const total = cooking_methods[running]?.cooking_time;
  // A refusal brings the former total back.
  const isAhead = left !== undefined && choice?.left === left && choice.total !== total;
  return {
    timeLeft: isAhead ? choice.chosen : left,
    changeTime: useStable((edit: CookSettingsChange) => {
      const { cooking_time: chosen } = edit.updates;
      if (chosen !== undefined && edit.actionIndex === running) setChoice({ chosen, left, total });
      change(edit);
    }),
  };
}
