import { useRef } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { goBack } from '@/navigation/navigationService';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { selectSession } from '@/state/guidedCookingV2/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';
import { type ApplianceKind, recipeKindSelector } from '../status/linkedAppliance';
import { heatingKindSelector } from '../status/recipeCook';

/**
 * Asks before something ends that can't be taken up again. The question goes when what it is `about` is another. It names the
 * appliance of the recipe that is one document, or the `kind` that it is given.
 */
export function useConfirmation(about?: string, kind?: ApplianceKind) {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking' });
  const own = useOwnDialog(about);
  const ofDocument = useAppSelector(recipeKindSelector);
  const heating = useAppSelector(heatingKindSelector);
  const isAsking = useRef(false);
  return async (
    question: 'skipTimer' | 'skipTimerAndCook' | 'skipCooking' | 'skipUnheard' | 'endRecipe',
    onConfirm: () => void,
  ) => {
    // The phone's own back button may be pressed twice before the question is there.
    if (isAsking.current) return;
    isAsking.current = true;
    const { promise } = own(
      modalPortal.show('InfoDrawer', {
        title: t(`${question}.title`),
        bodyText: t(`${question}.body`, {
          context: question === 'endRecipe' ? heating : (kind ?? ofDocument),
        }),
        buttons: [
          {
            children: t(`${question}.button1`),
            variant: 'destructivePrimary',
            closeOnPress: true,
            onPress: onConfirm,
          },
          { children: t(`${question}.button2`), variant: 'transparent', closeOnPress: true },
        ],
      }),
    );
    await promise;
    isAsking.current = false;
  };
}

/** Ends the recipe and leaves its page, once somebody has said so. */
export function useEndRecipe(): () => void {
  const sessionId = useAppSelector((state) => selectSession(state)?.id);
  const confirm = useConfirmation(sessionId);
  const { endRecipe } = useSliceActions('GuidedCookingV2');
  return () =>
    confirm('endRecipe', () => {
      if (sessionId) endRecipe({ sessionId });
      goBack();
    });
}
