/*
 * Shows a drawer with a button to remove the favourite and one to cancel. Cancelling closes the
 * drawer by itself, whereas removing closes it only after the change of the favourites has been
 * awaited and `onRemoveSuccess` has been called.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { awaitFavoritesChange } from './awaitFavoritesChange';

/** Asks before a favourite is deleted. Stays open until the deletion has succeeded. */
export function RemoveFavoriteDrawer({ favoriteId, onRemoveSuccess }: DialogProps['RemoveFavoriteDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'removeFavoriteDrawer' });
  const hide = useDialogHide();
  const { deleteFavoriteCalculation } = useSliceActions('Favorite');
  async function remove() {
    deleteFavoriteCalculation({ calculationId: favoriteId });
    // A falsy result leaves the drawer open, so the user can try again or cancel. An empty list is
    // truthy, so deleting the last favourite counts as a success.
    if (!(await awaitFavoritesChange())) return;
    onRemoveSuccess();
    hide();
  }
  return (
    <InfoDrawer
      title={t('title')}
      bodyText={t('body')}
      buttons={[
        {
          children: t('removeButton'),
          variant: 'destructivePrimary',
          onPress: remove,
        },
        { children: t('cancel'), variant: 'transparent', closeOnPress: true },
      ]}
    />
  );
}
