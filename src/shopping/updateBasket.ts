import type { ApolloClient } from '@apollo/client';
import {
  type Basket,
  type BasketInput,
  BasketUpdateDocument,
  CurrentBasketDocument,
} from '@/cloud/graphql/documents/baskets';
import { getStore } from '@/state/access/store';
import { actions } from '@/state/shopping/slice';

let asked = 0;
let shown = 0;

/**
 * Asks the service which basket is being filled now. Every screen that shows it follows. A request that runs already is no
 * answer: it may have left before the last change. What was asked earlier and comes later is not shown.
 */
export async function loadCurrentBasket(client: ApolloClient): Promise<Basket | null> {
  asked += 1;
  const own = asked;
  const { data } = await client.query({
    query: CurrentBasketDocument,
    fetchPolicy: 'no-cache',
    context: { queryDeduplication: false },
  });
  if (data && own > shown) {
    shown = own;
    getStore().dispatch(actions.see(data));
  }
  return data?.currentBasket ?? null;
}

/** Changes a basket's state or its shop, and gives the basket that is being filled afterwards. */
export async function updateBasket(
  client: ApolloClient,
  basket_id: string,
  basket: BasketInput,
): Promise<Basket | null> {
  await client.mutate({ mutation: BasketUpdateDocument, variables: { basket_id, basket } });
  return loadCurrentBasket(client);
}
