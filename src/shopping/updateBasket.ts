import type { ApolloClient } from '@apollo/client';
import {
  type Basket,
  type BasketInput,
  BasketUpdateDocument,
  CurrentBasketDocument,
} from '@/cloud/graphql/documents/baskets';

/** For each change of the basket, which is never made on the phone: every screen that shows it reads it again. */
export const refetchBasket = { refetchQueries: ['CurrentBasket'] };

/** Asks the service which basket is being filled now. Every screen that shows it follows. */
export async function loadCurrentBasket(client: ApolloClient): Promise<Basket | null> {
  const { data } = await client.query({ query: CurrentBasketDocument, fetchPolicy: 'network-only' });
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
