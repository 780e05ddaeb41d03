/*
 * Picks the card for a cook by its appliance model and drives it with a clock. The time goes down
 * to the card as a timestamp, and the same timestamp triggers the check for finished oven timers.
 * So these timers are finished while a card of the cook is on screen.
 */
import { memo, useEffect } from 'react';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { isTimeOver } from '@/cooking/guided/engine/timers/ovenTimeSync';
import { useAppDispatch, useAppSelector } from '@/state/access/hooks';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { allTimersSelector, guidedCookingTimersSelector } from '@/state/globalTimer/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import type { CookProcess } from '@/state/process/types';
import type { ProgressCardProps } from './CommonProgressCard';
import { CookerProgress } from './CookerProgress';
import { OvenProgress } from './OvenProgress';
import { ThermometerProgress } from './ThermometerProgress';

/**
 * The first group that contains the model wins. A model in none of them gets no card.
 */
const cards = [
  [smartCookerTypes, CookerProgress],
  [thermometerTypes, ThermometerProgress],
  [smartToafTypes, OvenProgress],
] as const;

/** Card of one cook, updated as time passes. */
export const ProgressListItem = memo(function ProgressListItem(props: Omit<ProgressCardProps, 'timestamp'>) {
  const { type, model_number, deviceUsed } = props.process;
  const modelNumber = model_number || deviceUsed || '';
  // Whether the card needs a clock. The card of a guided recipe only needs one if there are timers.
  const isTicking = useAppSelector(
    (state) => type !== COOKING_CATEGORY.GUIDED_COOKING || Object.keys(allTimersSelector(state)).length > 0,
  );
  // Timers of other recipes start the clock too, because the check above isn't limited to this
  // recipe.
  const timestamp = useActiveClock(isTicking);
  // Hooks can't be called conditionally, so other appliances pass undefined, which leaves no
  // timers to check.
  useFinishedTimers(smartToafTypes.includes(modelNumber) ? props.process : undefined, timestamp);
  const Card = cards.find(([models]) => models.includes(modelNumber))?.[1];
  return Card && <Card {...props} timestamp={timestamp} />;
});

/** Finishes the timers of an oven's recipe. The oven doesn't report the end of a step's time. */
function useFinishedTimers(process: CookProcess | undefined, timestamp: number | undefined) {
  const dispatch = useAppDispatch();
  const { guidedId } = process ?? {};
  const timers = useAppSelector((state) =>
    guidedId ? guidedCookingTimersSelector(state, { guidedId }) : undefined,
  );
  // The timestamp is a dependency, so the timers are checked again on each tick.
  useEffect(() => {
    const now = timestamp ?? Date.now();
    for (const timer of Object.values(timers ?? {})) {
      const { timerId, guidedId: owner } = timer;
      if (owner && isTimeOver(timer, process, now)) {
        dispatch(globalTimerActions.finishTimer({ timerId, guidedId: owner }));
      }
    }
  }, [dispatch, timers, process, timestamp]);
}
