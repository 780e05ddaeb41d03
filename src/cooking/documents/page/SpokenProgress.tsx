import { SpokenTimerEnd } from '@/cooking/guided/SpokenTimerEnd';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { selectCurrentViewIndex, selectInstructions, selectTimers } from '@/state/guidedCookingV2/selectors';
import { getTimerEnd } from '@/state/guidedCookingV2/steps';
import { SpokenChange } from '@/ui/shared/SpokenChange';

/** Announces each new step on screen and the end of each timer to screen readers. */
export function SpokenProgress() {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.ingredientDrawer' });
  const step = useAppSelector((state) => selectInstructions(state)[selectCurrentViewIndex(state)]);
  const timers = useAppSelector(selectTimers);
  return (
    <>
      <SpokenChange text={step && `${t('step', { number: step.step_number })}. ${step.text}`} />
      {Object.values(timers).map((timer) => (
        <SpokenTimerEnd key={timer.id} endsAt={getTimerEnd(timer)} />
      ))}
    </>
  );
}
