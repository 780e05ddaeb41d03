import { memo, useEffect } from 'react';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { useAppDispatch, useAppSelector } from '@/state/access/hooks';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { allTimersSelector, guidedCookingTimersSelector } from '@/state/globalTimer/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import type { ProgressCardProps } from './CommonProgressCard';
import { CookerProgress } from './CookerProgress';
import { OvenProgress } from './OvenProgress';
import { ThermometerProgress } from './ThermometerProgress';

const cards = [
  [smartCookerTypes, CookerProgress],
  [thermometerTypes, ThermometerProgress],
  [smartToafTypes, OvenProgress],
] as const;

/** The card of one cook, with its clock. */
export const ProgressListItem = memo(function ProgressListItem(props: Omit<ProgressCardProps, 'timestamp'>) {
  const { type, model_number, deviceUsed, guidedId } = props.process;
  const modelNumber = model_number || deviceUsed || '';
  // Of a guided recipe only its timers move.
  const isTicking = useAppSelector(
    (state) => type !== COOKING_CATEGORY.GUIDED_COOKING || Object.keys(allTimersSelector(state)).length > 0,
  );
  const timestamp = useActiveClock(isTicking);
  useFinishedTimers(smartToafTypes.includes(modelNumber) ? guidedId : undefined, timestamp);
  const Card = cards.find(([models]) => models.includes(modelNumber))?.[1];
  return Card && <Card {...props} timestamp={timestamp} />;
});

/** An oven doesn't say when a step's time is over, so the view that shows the recipe finishes its timers. */
function useFinishedTimers(guidedId: string | undefined, timestamp: number | undefined) {
  const dispatch = useAppDispatch();
  const timers = useAppSelector((state) =>
    guidedId ? guidedCookingTimersSelector(state, { guidedId }) : undefined,
  );
  useEffect(() => {
    const now = timestamp ?? Date.now();
    for (const { initial, timerFinished, pause, endTimestamp = 0, ...timer } of Object.values(timers ?? {})) {
      const { timerId, guidedId: owner } = timer;
      const isOver = !initial && !timerFinished && !pause && endTimestamp < now;
      if (isOver && timerId && owner) {
        dispatch(globalTimerActions.finishTimer({ timerId, guidedId: owner }));
      }
    }
  }, [dispatch, timers, timestamp]);
}
