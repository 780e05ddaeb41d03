import { useEffect, useRef } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { recordedRemoveTempSelector, recordedRestingTimeSelector } from '@/state/device/selectors';
import { getCookSummary, hasRested } from '@/state/process/cookEnd';
import { deletedProcessesSelector } from '@/state/process/selectors';
import type { HubProcess, SessionDetail } from '@/state/process/types';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface Cook {
  probeAddress: string;
  sessionId: string | undefined;
  process: HubProcess | undefined;
  detail: SessionDetail | undefined;
  isFinished: boolean;
  /** Whether the probe is back in its dock, where it no longer measures the food. */
  isDocked: boolean;
}

/**
 * Saves the data for the summary before the hub forgets the cook. Also returns whether the page still has to show
 * confetti.
 */
export function useSaveCookSummary({ probeAddress, sessionId, process, detail, isFinished, isDocked }: Cook) {
  const { updateSessionDetail } = useSliceActions('Process');
  const recorded = { recordedDataId: sessionId };
  const removeTemp = useAppSelector((state) => recordedRemoveTempSelector(state, recorded));
  const restingMinutes = useAppSelector((state) => recordedRestingTimeSelector(state, recorded));

  const lastProcess = useRef(process);
  const saveSummary = useStableCallback(() => {
    if (!sessionId || detail?.showCookSummary) return;
    const last = process ?? lastProcess.current;
    const measured = isDocked && last ? { ...last, internal_temp: undefined } : last;
    const summaryData = { process: measured, probeAddress, removeTemp, restingMinutes };
    updateSessionDetail({ sessionId, session: getCookSummary({ ...summaryData, now: Date.now() }) });
  });
  useEffect(() => {
    if (isFinished) saveSummary();
  }, [isFinished, saveSummary]);

  // If the phone was asleep at the end, the cook is missing although it finished normally. Then save the summary, too.
  const saveMissedEnd = useStableCallback(() => {
    const last = lastProcess.current;
    // Save nothing if the user has ended the cook on this phone.
    const isEndedHere = deletedProcessesSelector(getStore().getState()).includes(String(sessionId));
    if (last && detail && !isEndedHere && hasRested(last, Date.now())) saveSummary();
  });
  useEffect(() => {
    if (process) lastProcess.current = process;
    else saveMissedEnd();
  }, [process, saveMissedEnd]);

  return {
    isConfettiDue: isFinished && !!sessionId && !detail?.hasShownConfetti,
    endConfetti: useStableCallback(() => {
      if (sessionId) updateSessionDetail({ sessionId, session: { hasShownConfetti: true } });
    }),
  };
}
