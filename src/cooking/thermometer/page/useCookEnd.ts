import { useEffect, useRef } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { recordedRemoveTempSelector, recordedRestingTimeSelector } from '@/state/device/selectors';
import { getCookSummary, hasRested } from '@/state/process/cookEnd';
import { deletedProcessesSelector } from '@/state/process/selectors';
import type { CookProcess, SessionDetail } from '@/state/process/types';
import { useStable } from '@/ui/shared/useStable';

interface Cook {
  probeAddress: string;
  sessionId: string | undefined;
  process: CookProcess | undefined;
  detail: SessionDetail | undefined;
  isFinished: boolean;
  /** The probe is back in its dock, and measures no food any more. */
  isDocked: boolean;
}

/** Keeps what the summary needs before the hub forgets the cook, and says whether there is still to be celebrated. */
export function useCookEnd({ probeAddress, sessionId, process, detail, isFinished, isDocked }: Cook) {
  const { updateSessionDetail } = useSliceActions('Process');
  const recorded = { recordedDataId: sessionId };
  const removeTemp = useAppSelector((state) => recordedRemoveTempSelector(state, recorded));
  const restingMinutes = useAppSelector((state) => recordedRestingTimeSelector(state, recorded));

  const lastProcess = useRef(process);
  const keepSummary = useStable(() => {
    if (!sessionId || detail?.showCookSummary) return;
    const last = process ?? lastProcess.current;
    const measured = isDocked && last ? { ...last, internal_temp: undefined } : last;
    const facts = { process: measured, probeAddress, removeTemp, restingMinutes };
    updateSessionDetail({ sessionId, session: getCookSummary({ ...facts, now: Date.now() }) });
  });
  useEffect(() => {
    if (isFinished) keepSummary();
  }, [isFinished, keepSummary]);

  // A phone that slept through the end finds the cook gone, though nobody has broken it off.
  const noticeLoss = useStable(() => {
    const last = lastProcess.current;
    // A person who has ended it here wants nothing more of it.
    const isEndedHere = deletedProcessesSelector(getStore().getState()).includes(String(sessionId));
    if (last && detail && !isEndedHere && hasRested(last, Date.now())) keepSummary();
  });
  useEffect(() => {
    if (process) lastProcess.current = process;
    else noticeLoss();
  }, [process, noticeLoss]);

  return {
    isConfettiDue: isFinished && !!sessionId && !detail?.hasShownConfetti,
    endConfetti: useStable(() => {
      if (sessionId) updateSessionDetail({ sessionId, session: { hasShownConfetti: true } });
    }),
  };
}
