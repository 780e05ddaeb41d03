import type { Basket } from '@/cloud/graphql/documents/baskets';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { notificationSuccess } from '@/platform/haptics';
import { toasts } from '@/ui/design/toast/toasts';

/** Shows that a recipe was added to the basket, and the number of ingredients in it. A press opens the basket. */
export function showAddedToBasket(basket: Basket | null, openBasket = () => navigate(SCREENS.BASKET)): void {
  notificationSuccess();
  toasts.show({
    type: 'custom',
    text1: 'items added to basket in more section',
    text2: 'View Basket',
    props: { icon: 'basket', count: basket?.ingredients?.length },
    onPress() {
      toasts.hide();
      openBasket();
    },
  });
}
