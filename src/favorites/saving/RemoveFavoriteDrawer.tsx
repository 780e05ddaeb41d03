import { useTranslation } from '@/i18n/useTranslation';
import { useSlice } from '@/state/access/hooks';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useFinished } from '@/ui/shared/useFinished';

/** Asks before a saved cook is forgotten. It stays open until the cook is gone. */
export function RemoveFavoriteDrawer({ favoriteId, onRemoveSuccess }: DialogProps['RemoveFavoriteDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'removeFavoriteDrawer' });
  const hide = useDialogHide();
  const { sliceState, sliceActions } = useSlice('Favorite');
  const { deletingAppFave, favoriteCalculationError } = sliceState;
  useFinished(deletingAppFave, () => {
    if (favoriteCalculationError) return;
    onRemoveSuccess();
    hide();
  });
  return (
    <InfoDrawer
      title={t('title')}
      bodyText={t('body')}
      buttons={[
        {
          children: t('removeButton'),
          variant: 'destructivePrimary',
          onPress: () => sliceActions.deleteFavoriteCalculation({ calculationId: favoriteId }),
        },
        { children: t('cancel'), variant: 'transparent', closeOnPress: true },
      ]}
    />
  );
}
