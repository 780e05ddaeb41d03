import { useMemo, useState } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { readShownTime, type TimerReading, updateShownReading } from './smoothClock';

interface Props extends TimerReading {
  /** Whether the timer is running. */
  enabled: boolean;
}

/** Returns the text of an oven's timer, which counts down evenly between reports. */
export function useTimeTitle({ remainingTime, processTimestamp, enabled }: Props): string {
  const { t } = useTranslation('common');
  const isRunning = enabled && remainingTime !== 0;
  const now = useActiveClock(isRunning);
  // biome-ignore lint/correctness/useExhaustiveDependencies: updates the time whenever one of these values changes
  const stoppedAt = useMemo(() => Date.now(), [isRunning, remainingTime, processTimestamp]);

  const next = { remainingTime, processTimestamp };
  const [shown, setShown] = useState({ reading: next, offset: 0 });
  /** Whether the timer was paused at the latest report. */
  const [isPaused, setPaused] = useState(false);
  const { reading } = shown;
  if (reading.remainingTime !== remainingTime || reading.processTimestamp !== processTimestamp) {
    // A paused timer shows exactly the reported time, because it doesn't advance between reports.
    const isCounting = isRunning && !isPaused;
    setShown(isCounting ? updateShownReading(shown, next, Date.now()) : { reading: next, offset: 0 });
    setPaused(!isRunning);
  }
  return t('ovenClock', { val: readShownTime(shown, now ?? (isPaused ? processTimestamp : stoppedAt)) });
}
