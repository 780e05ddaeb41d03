/*
 * Starts a step's cook, asking first for whatever would end it. With nothing missing, the command
 * is sent straight away. Otherwise the user picks a time, or chooses between a time and a probe,
 * and only setting the time sends the command from here.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { selectCurrentStepNumber } from '@/state/guidedCookingV2/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { selectMissingEndCondition } from './missingEndCondition';

/**
 * Returns a function that starts the current step's cook. If the recipe lacks a time or a probe, the user is asked for
 * it first.
 */
export function useStepStart(chooseProbe?: () => void): () => void {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.missingEnd' });
  const { sendCookCommand } = useSliceActions('GuidedCookingV2');
  const own = useCloseDialogWithView(String(useAppSelector(selectCurrentStepNumber)));
  return () => {
    // Read the store at the moment of the press, so that the answer doesn't depend on the last
    // render.
    const missing = selectMissingEndCondition(getStore().getState());
    if (!missing) return void sendCookCommand();
    // Without time limits, all four values are undefined and the picker opens without them.
    const { min, max, granularity, default: selectedTime } = missing.time ?? {};
    const showTimePicker = () =>
      own(
        modalPortal.show('TimePickerDrawer', {
          title: t('time'),
          ...{ min, max, increment: granularity, selectedTime },
          onSet: (cookingTime) => sendCookCommand({ cookingTime }),
        }),
      );
    // The choice is offered only if a probe would help and the caller can open a probe selection.
    // Otherwise the time is the only way on.
    if (!missing.needsProbe || !chooseProbe) return void showTimePicker();
    own(
      modalPortal.show('InfoDrawer', {
        title: t('title'),
        bodyText: t('body'),
        buttons: [
          { children: t('probe'), variant: 'primary', closeOnPress: true, onPress: chooseProbe },
          { children: t('time'), variant: 'transparent', closeOnPress: true, onPress: showTimePicker },
        ],
      }),
    );
  };
}
