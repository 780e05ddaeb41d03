import type { Basket } from '@/cloud/graphql/documents/baskets';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { notificationSuccess } from '@/platform/haptics';
import { toasts } from '@/ui/design/toast/toasts';

/** Says that a recipe has come into the basket, and how much is in it now. A press leads there. */
export function tellAdded(basket: Basket | null, openBasket = () => navigate(SCREENS.BASKET)): void {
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
