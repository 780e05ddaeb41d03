import { useMemo } from 'react';
import { readActiveCook } from '@/cooking/oven/active/activeCook';
import type { CookAnalytics } from '@/cooking/oven/active/logCookClick';
import { useAddTime } from '@/cooking/oven/active/useAddTime';
import { readProbeSettings } from '@/cooking/oven/settings/probeSettings';
import type { CookSettingsChange, OvenCookSettings } from '@/cooking/oven/settings/types';
import { useAppSelector } from '@/state/access/hooks';
import { processSessionIdSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { useCookEdits } from './useCookEdits';
import { useTimeLeft } from './useTimeLeft';

const NO_SETTINGS: OvenCookSettings = { cooking_methods: [] };

/** The cook that runs in an oven, as its settings are shown, and how they are changed. */
export function useLiveCook(deviceId: string, analytics: CookAnalytics) {
  const processId = useAppSelector((state) => processSessionIdSelector(state, { deviceId })) ?? '';
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId }));
  const session = process?.cookingSessions?.[0];
  const reported = session?.settings as OvenCookSettings | undefined;
  // The oven tells what it was told.
  const settings = useMemo(() => (reported ? readProbeSettings(reported) : NO_SETTINGS), [reported]);
  const { change, ...edits } = useCookEdits({ deviceId, processId, settings, analytics });
  const { timeLeft, changeTime } = useTimeLeft({ deviceId, processId, analytics, change });
  const { askForTime } = useAddTime({ deviceId, sessionId: processId, analytics, content: 'rest_time' });
  const { isRemoveFood, currentCookSetting } = readActiveCook(process);
  return {
    ...edits,
    /** As the oven reports them. */
    settings,
    /** Of the function that runs, in seconds. */
    timeLeft,
    runningId: session?.method_id,
    /** Also where it is somebody else's, and nothing is known of it here. */
    hasProbe: !!session?.temp_based,
    changeCook(edit: CookSettingsChange) {
      const { target_temp: newTarget = 0 } = edit.updates.probe ?? {};
      const isHigher = newTarget > (edits.cookSettings.probe?.target_temp ?? 0);
      changeTime(edit);
      // An oven that has stopped for food that is done doesn't begin again by itself: it wants to know how long.
      if (isRemoveFood && isHigher) void askForTime(currentCookSetting);
    },
  };
}
