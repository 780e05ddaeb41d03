import { useEffect, useRef } from 'react';
import { isDue } from '@/cooking/thermometer/state/cookState';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { recordedRemoveTempSelector, recordedRestingTimeSelector } from '@/state/device/selectors';
import type { CookProcess, SessionDetail } from '@/state/process/types';
import { useStable } from '@/ui/shared/useStable';

interface Cook {
  probeAddress: string;
  sessionId: string | undefined;
  process: CookProcess | undefined;
  detail: SessionDetail | undefined;
  isFinished: boolean;
}

/** Keeps what the summary needs before the hub forgets the cook, and says whether there is still to be celebrated. */
export function useCookEnd({ probeAddress, sessionId, process, detail, isFinished }: Cook) {
  const { updateSessionDetail } = useSliceActions('Process');
  const recorded = { recordedDataId: sessionId };
  const removeTemp = useAppSelector((state) => recordedRemoveTempSelector(state, recorded));
  const restingMinutes = useAppSelector((state) => recordedRestingTimeSelector(state, recorded));

  const last = useRef<CookProcess>(undefined);
  const follow = useStable((cook: CookProcess | undefined, hasEnded: boolean) => {
    const known = cook ?? last.current;
    last.current = cook;
    // A phone that slept through the end finds the cook gone, though nobody has broken it off.
    const isMissed = !cook && !!known && !!detail && isDue(known, Date.now());
    if (!sessionId || detail?.showCookSummary || !(hasEnded || isMissed)) return;
    const session = {
      showCookSummary: true,
      subDeviceId: probeAddress,
      sessionName: known?.name,
      sessionDescription: known?.description as string | undefined,
      restTime: restingMinutes && restingMinutes * 60,
      removeTemp,
      targetTemp: known?.target_temp,
      timestamp: Date.now(),
    };
    updateSessionDetail({ sessionId, session });
  });
  useEffect(() => follow(process, isFinished), [process, isFinished, follow]);

  return {
    isConfettiDue: isFinished && !!sessionId && !detail?.hasShownConfetti,
    endConfetti: useStable(() => {
      if (sessionId) updateSessionDetail({ sessionId, session: { hasShownConfetti: true } });
    }),
  };
}
