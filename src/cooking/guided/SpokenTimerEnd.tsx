import { useEffect, useState } from 'react';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { SpokenNews } from '@/ui/shared/SpokenNews';

/** Says that one of a recipe's timers has come to its end, in ms. Keep it for as long as there is the timer. */
export function SpokenTimerEnd({ endsAt = 0 }: { endsAt: number | undefined }) {
  const speak = useSpokenNames();
  const [isOver, setOver] = useState(false);
  useEffect(() => {
    const left = endsAt - Date.now();
    if (left <= 0) return;
    setOver(false);
    const timer = setTimeout(setOver, left, true);
    return () => {
      clearTimeout(timer);
      // A recipe that goes on by the timer may have noted its end first.
      if (endsAt <= Date.now()) setOver(true);
    };
  }, [endsAt]);
  return <SpokenNews text={isOver ? speak('timerDone') : undefined} />;
}
