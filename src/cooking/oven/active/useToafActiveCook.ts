import { useMemo } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import { sessionDetailBySessionIdSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { useCookSteps } from '../steps/useCookSteps';
import { getActiveCook } from './activeCook';

export interface OvenCookIds {
  deviceId: string;
  /** Id of the cook. Empty if there is none. */
  processId: string;
}

/** Returns the state of the cook in an oven. All views of the cook use this hook. */
export function useToafActiveCook({ deviceId, processId }: OvenCookIds) {
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId }));
  const isConnected = useAppSelector((state) => isCookConnectedSelector(state, { deviceId }));
  const hasShownConfetti = useAppSelector(
    (state) => sessionDetailBySessionIdSelector(state, { sessionId: processId })?.hasShownConfetti,
  );
  const { activeStepTitle, activeStepDescription } = useCookSteps({ deviceId });
  const hasStep = !!(activeStepTitle || activeStepDescription);
  return useMemo(
    () => getActiveCook({ process, isConnected, hasShownConfetti, hasStep }),
    [process, isConnected, hasShownConfetti, hasStep],
  );
}
