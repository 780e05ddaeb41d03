import { useMemo } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { isCookHeardSelector } from '@/state/process/heard';
import { sessionDetailBySessionIdSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { useCookSteps } from '../steps/useCookSteps';
import { getActiveCook } from './activeCook';

export interface OvenCookIds {
  deviceId: string;
  /** The session's id; empty without a cook. */
  processId: string;
}

/** How the cook in an oven stands. Every view of it asks here. */
export function useToafActiveCook({ deviceId, processId }: OvenCookIds) {
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId }));
  const isConnected = useAppSelector((state) => isCookHeardSelector(state, { deviceId }));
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
