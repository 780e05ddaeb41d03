import { useMemo } from 'react';
import { readActiveCook } from '@/cooking/oven/active/activeCook';
import type { CookAnalytics } from '@/cooking/oven/active/logCookClick';
import { useAddTime } from '@/cooking/oven/active/useAddTime';
import { addMissingTemps } from '@/cooking/oven/settings/probeSettings';
import type { CookSettingsChange, OvenCookSettings } from '@/cooking/oven/settings/types';
import { useAppSelector } from '@/state/access/hooks';
import { processSessionIdSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { useCookEdits } from './useCookEdits';
import { useTimeLeft } from './useTimeLeft';

const NO_SETTINGS: OvenCookSettings = { cooking_methods: [] };

/** Returns the settings of the cook that runs in an oven, and functions to change them. */
export function useLiveCookSettings(deviceId: string, analytics: CookAnalytics) {
  const processId = useAppSelector((state) => processSessionIdSelector(state, { deviceId })) ?? '';
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId }));
  const session = process?.cookingSessions?.[0];
  const reported = session?.settings as OvenCookSettings | undefined;
  // Add temperatures that are missing: the oven reports the settings exactly as it received them.
  const settings = useMemo(() => (reported ? addMissingTemps(reported) : NO_SETTINGS), [reported]);
  const { change, ...edits } = useCookEdits({ deviceId, processId, settings, analytics });
  const { timeLeft, changeTime } = useTimeLeft({ deviceId, processId, analytics, change });
  const { askForTime } = useAddTime({ deviceId, sessionId: processId, analytics, content: 'rest_time' });
  const { isRemoveFood, currentCookSetting } = readActiveCook(process);
  return {
    ...edits,
    /** Settings as reported by the oven. */
    settings,
    /** Remaining seconds of the current cooking function. */
    timeLeft,
    runningId: session?.method_id,
    /** Whether a probe ends the cook. Also true for another user's probe, which this phone doesn't know. */
    hasProbe: !!session?.temp_based,
    changeCook(edit: CookSettingsChange) {
      const { target_temp: newTarget = 0 } = edit.updates.probe ?? {};
      const isHigher = newTarget > (edits.cookSettings.probe?.target_temp ?? 0);
      changeTime(edit);
      // Ask for a cooking time. An oven that has stopped because the food is done needs one to continue.
      if (isRemoveFood && isHigher) void askForTime(currentCookSetting);
    },
  };
}
