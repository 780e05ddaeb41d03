/*
 * Renders one invisible-to-layout-logic announcer per guided timer of a recipe, each with the time
 * that `getReminderTime` derives from its timer.
 */
import { useAppSelector } from '@/state/access/hooks';
import { getReminderTime } from '@/state/globalTimer/reminderTime';
import { guidedCookingTimersSelector } from '@/state/globalTimer/selectors';
import { SpokenTimerEnd } from '../SpokenTimerEnd';

/** Lets screen readers announce when a timer of the recipe ends. */
export function SpokenTimers({ recipeId }: { recipeId: string }) {
  const timers = useAppSelector((state) => guidedCookingTimersSelector(state, { recipeId })) ?? {};
  // Keyed by the timer's ID, so an announcer keeps its state when other timers are added or
  // removed.
  return Object.values(timers).map((timer) => (
    <SpokenTimerEnd key={timer.timerId} endsAt={getReminderTime(timer)} />
  ));
}
