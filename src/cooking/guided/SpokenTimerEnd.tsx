import { useEffect, useState } from 'react';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { SpokenChange } from '@/ui/shared/SpokenChange';

/**
 * Lets screen readers announce the end of a timer. `endsAt` is in ms. Keep the component mounted as long as the timer
 * exists.
 */
export function SpokenTimerEnd({ endsAt = 0 }: { endsAt: number | undefined }) {
  const getAccessibleName = useAccessibilityNames();
  const [isOver, setOver] = useState(false);
  useEffect(() => {
    const left = endsAt - Date.now();
    if (left <= 0) return;
    setOver(false);
    const timer = setTimeout(setOver, left, true);
    return () => {
      clearTimeout(timer);
      // Announce the end here, too: a recipe that advances with its timer may change `endsAt` before the timeout fires.
      if (endsAt <= Date.now()) setOver(true);
    };
  }, [endsAt]);
  return <SpokenChange text={isOver ? getAccessibleName('timerDone') : undefined} />;
}
