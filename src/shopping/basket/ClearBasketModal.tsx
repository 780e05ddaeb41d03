/*
 * Asks before the basket is emptied and follows the request in the same dialog. While it runs,
 * both buttons are disabled. A result closes the dialog; without one it stays open and can show
 * the error's text.
 */
import { type Basket, BasketRemoveAllRecipesDocument } from '@/cloud/graphql/documents/baskets';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { impactLight } from '@/platform/haptics';
import { useBasketChange } from '@/shopping/useBasketChange';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';

interface Props {
  isOpen: boolean;
  basket: Basket;
  onClose: () => void;
}

/** Asks for a confirmation, then removes all recipes from the basket. */
export function ClearBasketModal({ isOpen, basket: { basket_id, recipes }, onClose }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'basket' });
  // `reset` is passed to onModalHide, so it runs once the dialog is hidden and not while the error
  // can still be read.
  const { change, isRunning, error, reset } = useBasketChange(BasketRemoveAllRecipesDocument);

  function empty() {
    // A press during a running request is neither sent nor logged again.
    if (isRunning) return;
    // A line without a recipe contributes an empty id but still counts: "r1" and a missing recipe
    // give a count of 2 and the joined text "r1,".
    const recipeIds = (recipes ?? []).map(({ recipe }) => recipe?.recipe_id ?? '');
    impactLight();
    logClick(SCREENS.BASKET, {
      feature_code: 'shopping',
      component_name: ComponentNames.empty_cart_baskets_drawer,
      extra_attributes: { num_recipes_removed: recipeIds.length },
    });
    // Closes only if there is data, so that after a failure the user can read the error and try
    // again.
    change({ basket_id }).then((data) => data && onClose());
    logEvent('basket.recipe.remove', { basket_id, recipe_ids: recipeIds.join(',') });
  }

  return (
    <DeprecatedModal
      isOpen={isOpen}
      size="small"
      title={t('emptyCartModalTitle')}
      description={t('emptyCartModalDescription')}
      error={getServiceErrorText(error)}
      onBackdropPress={onClose}
      onModalHide={reset}
      buttons={[
        { text: t('errorModalButton'), disabled: isRunning, onPress: onClose },
        {
          text: t('errorModalSecondaryButton'),
          color: 'error',
          disabled: isRunning,
          loading: isRunning,
          onPress: empty,
        },
      ]}
    />
  );
}
