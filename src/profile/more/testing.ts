/*
 * Provides sample data and a mocked GraphQL service for the tests of the More tab.
 * `startMoreService` replaces the link of the shared client, so queries run through the real
 * client and its cache but are answered from a plain object. The answers are built on each
 * request, which lets a test change the object while the app is running.
 */
import { ApolloLink } from '@apollo/client';
import { of } from 'rxjs';
import { graphqlClient } from '@/cloud/graphql/client';

/**
 * The id also serves as the ingredient's name, so `createBasket('salt', 'beans')` gives two
 * distinct, readable ingredients.
 */
const ingredient = (id: string) => ({
  __typename: 'BasketIngredient',
  amount: '1',
  basket_id: 'B1',
  basket_recipe_ingredient_id: id,
  recipe_id: 'R1',
  selected: true,
  ingredient: { __typename: 'Ingredient', ingredient_id: id, name: id, photo: null, type: 'MAIN' },
});

export const createBasket = (...ingredients: string[]) => ({
  __typename: 'Basket',
  basket_id: 'B1',
  ingredients: ingredients.map(ingredient),
  recipes: [],
  platform: null,
  _count: null,
  status: 'ACTIVE',
  updated_at: null,
});

const nothing = { __typename: 'SharedDevice', accepter: null, accepter_id: null, accepter_profile: null };

/** Returns an offer to share an appliance. It waits for a response and expires in an hour. */
export const createPendingShare = () => ({
  ...nothing,
  accepter_email: 'ann@example.com',
  device_id: 'D1',
  device: null,
  owner_id: 'U2',
  permission: 'VIEW',
  requester: null,
  requester_email: 'bob@example.com',
  requester_id: 'U2',
  requester_profile: null,
  owner_profile: null,
  owner: null,
  shared_device_id: 'S1',
  status: 'PENDING',
  expired_at: new Date(Date.now() + 3_600_000).toISOString(),
  created_at: new Date().toISOString(),
});

export interface MoreResponses {
  /** Null if the service can't load the profiles. */
  profiles?: object[] | null;
  currentBasket?: object | null;
  shares?: object[];
}

/** Mocks the service that the More tab uses. Tests can change the responses later. */
export async function startMoreService(service: MoreResponses = {}) {
  const responses: Record<string, () => Record<string, unknown>> = {
    // Only undefined means no profiles. `??` would also turn null into an empty list and hide the
    // failed load.
    GetProfiles: () => ({ profiles: service.profiles === undefined ? [] : service.profiles }),
    CurrentBasket: () => ({ currentBasket: service.currentBasket ?? null }),
    GetSharedDevices: () => ({
      sharedDevices: {
        __typename: 'SharedDevices',
        after: null,
        has_after: false,
        total: null,
        shared_devices: service.shares ?? [],
      },
    }),
  };
  // The client outlives a single test, so results cached by the previous one have to go before new
  // queries run.
  await graphqlClient.clearStore();
  // Answers by the name of the operation. One that isn't listed above gets undefined as its data.
  graphqlClient.setLink(
    new ApolloLink(({ operationName = '' }) => of({ data: responses[operationName]?.() })),
  );
}
