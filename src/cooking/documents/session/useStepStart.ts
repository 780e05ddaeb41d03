import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { selectCurrentStepNumber } from '@/state/guidedCookingV2/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';
import { selectMissingEnd } from './missingEnd';

/** Begins the current step's cook, and asks before for the time or the probe that the recipe leaves open. */
export function useStepStart(chooseProbe?: () => void): () => void {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.missingEnd' });
  const { sendCookCommand } = useSliceActions('GuidedCookingV2');
  const own = useOwnDialog(String(useAppSelector(selectCurrentStepNumber)));
  return () => {
    const missing = selectMissingEnd(getStore().getState());
    if (!missing) return void sendCookCommand();
    const { min, max, granularity, default: selectedTime } = missing.time ?? {};
    const askForTime = () =>
      own(
        modalPortal.show('TimePickerDrawer', {
          title: t('time'),
          ...{ min, max, increment: granularity, selectedTime },
          onSet: (cookingTime) => sendCookCommand({ cookingTime }),
        }),
      );
    if (!missing.wantsProbe || !chooseProbe) return void askForTime();
    own(
      modalPortal.show('InfoDrawer', {
        title: t('title'),
        bodyText: t('body'),
        buttons: [
          { children: t('probe'), variant: 'primary', closeOnPress: true, onPress: chooseProbe },
          { children: t('time'), variant: 'transparent', closeOnPress: true, onPress: askForTime },
        ],
      }),
    );
  };
}
