import { getEndingName } from '@/devices/cooks/endingName';
import { useTranslation } from '@/i18n/useTranslation';
import { getStore } from '@/state/access/store';
import { getLoss } from '@/state/process/ending';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';

interface Cook {
  deviceId: string;
  sessionId: string;
}

/** Asks before a cook that is on the screen ends, alone or with its recipe. The question goes with the cook. */
export function useEndQuestion(cook: Cook): (end: () => void) => void {
  const { t } = useTranslation('portal', { keyPrefix: 'endCookModal' });
  const own = useOwnDialog(cook.sessionId);
  return (end) => {
    const isOfRecipe = getLoss(getStore().getState(), cook) !== 'cook';
    own(
      modalPortal.show('InfoDrawer', {
        title: t(isOfRecipe ? 'endRecipe' : 'title'),
        subtitle: getEndingName(getStore().getState(), cook),
        bodyText: t(isOfRecipe ? 'endRecipeDescription' : 'description'),
        buttons: [
          { children: t('button2'), variant: 'destructivePrimary', closeOnPress: true, onPress: end },
          { children: t('button1'), variant: 'transparent', closeOnPress: true },
        ],
      }),
    );
  };
}
