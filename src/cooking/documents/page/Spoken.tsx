import { SpokenTimerEnd } from '@/cooking/guided/SpokenTimerEnd';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { selectCurrentViewIndex, selectInstructions, selectTimers } from '@/state/guidedCookingV2/selectors';
import { getEnd } from '@/state/guidedCookingV2/steps';
import { SpokenNews } from '@/ui/shared/SpokenNews';

/** Says what there is to do whenever another step comes onto the screen, and when a timer ends. */
export function Spoken() {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.ingredientDrawer' });
  const step = useAppSelector((state) => selectInstructions(state)[selectCurrentViewIndex(state)]);
  const timers = useAppSelector(selectTimers);
  return (
    <>
      <SpokenNews text={step && `${t('step', { number: step.step_number })}. ${step.text}`} />
      {Object.values(timers).map((timer) => (
        <SpokenTimerEnd key={timer.id} endsAt={getEnd(timer)} />
      ))}
    </>
  );
}
