import type { ApolloClient } from '@apollo/client';
import { CombinedGraphQLErrors } from '@apollo/client/errors';
import {
  type Basket,
  type BasketInput,
  BasketUpdateDocument,
  CurrentBasketDocument,
} from '@/cloud/graphql/documents/baskets';
import { getStore } from '@/state/access/store';
import { actions } from '@/state/shopping/slice';

let lastRequestNumber = 0;
let lastShownNumber = 0;

/**
 * Loads the current basket from the service, and updates all screens that show it. Always sends a new request, because
 * a running one may be older than the last change. A late response to an older request is ignored.
 */
export async function loadCurrentBasket(client: ApolloClient): Promise<Basket | null> {
  lastRequestNumber += 1;
  const own = lastRequestNumber;
  const { data } = await client.query({
    query: CurrentBasketDocument,
    fetchPolicy: 'no-cache',
    context: { queryDeduplication: false },
  });
  if (data && own > lastShownNumber) {
    lastShownNumber = own;
    getStore().dispatch(actions.see(data));
  }
  return data?.currentBasket ?? null;
}

/**
 * Changes a basket's status or shop, and returns the current basket afterwards. Also loads the current basket if the
 * service refuses the change, because the old one may have been bought with another phone.
 */
export async function updateBasket(
  client: ApolloClient,
  basket_id: string,
  basket: BasketInput,
): Promise<Basket | null> {
  try {
    await client.mutate({ mutation: BasketUpdateDocument, variables: { basket_id, basket } });
  } catch (error) {
    if (CombinedGraphQLErrors.is(error)) await loadCurrentBasket(client).catch(() => undefined);
    throw error;
  }
  return loadCurrentBasket(client);
}
