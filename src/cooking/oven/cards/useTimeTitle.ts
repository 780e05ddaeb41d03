import { useMemo, useState } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { follow, readShownTime, type TimerReading } from './smoothClock';

interface Props extends TimerReading {
  /** The timer runs; otherwise the clock stands still. */
  enabled: boolean;
}

/** An oven's timer as a clock, which counts down evenly between the reports. */
export function useTimeTitle({ remainingTime, processTimestamp, enabled }: Props): string {
  const { t } = useTranslation('common');
  const isRunning = enabled && remainingTime !== 0;
  const now = useActiveClock(isRunning);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the time at which the clock stopped, or was told another
  const stoppedAt = useMemo(() => Date.now(), [isRunning, remainingTime, processTimestamp]);

  const [shown, setShown] = useState(() => ({ reading: { remainingTime, processTimestamp }, offset: 0 }));
  const { reading } = shown;
  if (reading.remainingTime !== remainingTime || reading.processTimestamp !== processTimestamp) {
    setShown(follow(shown, { remainingTime, processTimestamp }, Date.now()));
  }
  return t('ovenClock', { val: readShownTime(shown, now ?? stoppedAt) });
}
