import {
  getCookingFunctionTimeLeft,
  isCookingFunctionPaused,
} from '@/cooking/oven/active/cookingFunctionTime';
import { type CookAnalytics, logCookClick } from '@/cooking/oven/active/logCookClick';
import type { OvenCookIds } from '@/cooking/oven/active/useToafActiveCook';
import { readTime } from '@/cooking/oven/cards/smoothClock';
import type { CookSettingsChange, OnSettingsChange } from '@/cooking/oven/settings/types';
import { useTimeAdjustment } from '@/cooking/oven/useTimeAdjustment';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector } from '@/state/access/hooks';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface Cook extends OvenCookIds {
  analytics: CookAnalytics;
  /** Handles all changes other than the remaining time. */
  change: OnSettingsChange;
}

/**
 * Returns the remaining seconds of the current cooking function, and a callback that changes them. The oven receives
 * only the difference, because it would take a remaining time as the duration of the whole cooking function, including
 * the part that is over.
 */
export function useTimeLeft({ deviceId, processId, analytics, change }: Cook) {
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId }));
  const session = process?.cookingSessions?.[0];
  const left = getCookingFunctionTimeLeft(session);
  const isTimerPaused = isCookingFunctionPaused(session);
  const processTimestamp = process?.timestamp ?? 0;
  const { adjust, remainingTime } = useTimeAdjustment({
    deviceId,
    processId,
    reading: { remainingTime: left ?? 0, processTimestamp },
    timerId: session?.method_id,
    isTimerPaused,
    collectMs: 0,
    readOven: getCookingFunctionTimeLeft,
    onSent: (seconds) =>
      logCookClick(analytics, {
        component_name: ComponentNames.edit_active_cook,
        extra_attributes: { adjust: seconds },
      }),
  });
  const running = session?.settings?.cooking_methods?.findIndex(
    ({ method_id }) => method_id === session.method_id,
  );
  return {
    timeLeft: left === undefined ? undefined : remainingTime,
    changeTime: useStableCallback((edit: CookSettingsChange) => {
      const { cooking_time: chosen } = edit.updates;
      if (chosen === undefined || left === undefined || edit.actionIndex !== running) return change(edit);
      const now = isTimerPaused ? processTimestamp : Date.now();
      adjust(chosen - readTime({ remainingTime, processTimestamp }, now));
    }),
  };
}
