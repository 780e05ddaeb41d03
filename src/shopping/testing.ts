/*
 * Simulates the shopping service in memory and opens the app on a shopping screen against it.
 * openShopping creates a mutable `service` object and gives the shared GraphQL client a link that
 * answers from it. The name of each request's operation selects a handler in `operations`, which
 * reads or replaces `service.current`; baskets are built by `fill` and get their counts from
 * `show`. The caller steers later requests by changing fields of the returned `service`, for
 * example to refuse an operation or hold back its response.
 */
import { ApolloLink } from '@apollo/client';
import { Observable } from 'rxjs';
import { graphqlClient } from '@/cloud/graphql/client';
import type { Basket } from '@/cloud/graphql/documents/baskets';
import { BasketStatus } from '@/cloud/graphql/enums';
import { networkActionCreators } from '@/state/network/actions';
import type { ShoppingSliceState } from '@/state/shopping/slice';
import { renderApp } from '@/testing/renderApp';
import { shoppingSaga } from './changes/shoppingSaga';

const platforms = ['Instacart', 'Walmart'].map((name) => ({
  __typename: 'Platform',
  platform_id: name.toLowerCase(),
  name,
  info: { __typename: 'PlatformInfo', url: null, client_id: null },
}));
/**
 * Null for a missing or unknown id. `basketUpdate` relies on this to keep the present shop when
 * only the status changes.
 */
const findPlatform = (id?: string) => platforms.find(({ platform_id }) => platform_id === id) ?? null;

/**
 * The ids must be keys of `contents`, or the recipe gets no ingredients. The order here is also
 * the order of recipes in a basket.
 */
const recipeIds = { Soup: 'soup', 'Sunday Roast with Rosemary Potatoes': 'roast' };
const contents: Record<string, [amount: string | null, name: string][]> = {
  soup: [
    ['2', 'carrot'],
    [null, 'salt'],
    ['1 1/2 cups', 'pepper'],
  ],
  roast: [['1 kg', 'beef']],
};

/** Returns a basket with these recipes. All of their ingredients are ticked. */
function fill(basket_id: string, ids: readonly string[], platform_id?: string) {
  // Filters the known recipes instead of mapping `ids`, so duplicates and unknown ids vanish:
  // ['roast', 'soup', 'soup'] gives soup, then roast. `basketAddRecipes` depends on this when a
  // recipe is already in the basket.
  const recipes = Object.entries(recipeIds).filter(([, id]) => ids.includes(id));
  return {
    __typename: 'Basket',
    basket_id,
    status: BasketStatus.Active as BasketStatus,
    platform: findPlatform(platform_id),
    updated_at: '2026-03-22T12:00:00Z',
    recipes: recipes.map(([name, recipe_id]) => ({
      __typename: 'BasketRecipe',
      basket_id,
      basket_recipe_id: `${basket_id} ${recipe_id}`,
      yield_id: null,
      recipe: {
        __typename: 'Recipe',
        recipe_id,
        name,
        description: null,
        yield_number: '4',
        yield_type: 'servings',
        cover_photo: null,
      },
    })),
    ingredients: recipes.flatMap(([, recipe_id]) =>
      (contents[recipe_id] ?? []).map(([amount, name]) => ({
        __typename: 'BasketIngredient',
        basket_id,
        basket_recipe_ingredient_id: `${basket_id} ${name}`,
        recipe_id,
        amount,
        selected: true,
        ingredient: { __typename: 'Ingredient', ingredient_id: name, name, photo: null, type: null },
      })),
    ),
  };
}

const show = (basket: ReturnType<typeof fill>) => {
  const { recipes, ingredients } = basket;
  // Counted for each response, so the numbers match the basket after any change. Soup and roast
  // together give 2 recipes and 4 ingredients.
  const _count = { __typename: 'Count', recipes: recipes.length, ingredients: ingredients.length };
  return { ...basket, _count } satisfies Basket;
};

interface Start {
  /**
   * Ids from `recipeIds`. An empty list gives an empty basket; leaving it out gives both recipes.
   */
  recipes?: readonly string[];
  status?: BasketStatus;
  platformId?: string;
  /**
   * Shop in the user's settings. It is independent of `platformId`, the shop of the current
   * basket.
   */
  preferredId?: string;
  /**
   * Operation in the form of its response field, such as 'currentBasket'. Only its first request
   * fails.
   */
  failing?: string;
  screen?: 'Basket' | 'SelectShoppingPlatform' | 'BasketHistory';
  /** Whether the service receives requests but never responds. */
  isSilent?: boolean;
  /** Basket data that the phone has stored earlier. */
  stored?: ShoppingSliceState;
}

/**
 * Opens a shopping screen with a simulated service. `sent` lists the changes of a basket's shop and status that the
 * service has received.
 */
export async function openShopping(start: Start = {}) {
  const { recipes = ['soup', 'roast'], status, platformId = 'walmart', preferredId = 'walmart' } = start;
  const old = { ...fill('old', ['soup', 'roast'], 'instacart'), status: BasketStatus.Purchased };
  const service = {
    current: { ...fill('new', recipes, platformId), status: status ?? BasketStatus.Active },
    sent: [] as string[],
    /** Name of the operation whose next request fails. */
    failing: start.failing ?? '',
    /** Name of the operation that the service always refuses. */
    refusing: '',
    isSilent: start.isSilent ?? false,
    /** Functions that end the requests which got no response. */
    hanging: [] as (() => void)[],
    /** Names of the operations that got a response. */
    answered: [] as string[],
    /** Delayed responses, keyed by the operation's name. Each function sends one response. */
    late: {} as Record<string, (() => void)[]>,
    link: 'https://shop.example/cart' as string | null,
  };

  // biome-ignore lint/suspicious/noExplicitAny: each operation has its own variables
  const operations: Record<string, (variables: any) => unknown> = {
    currentBasket: () => show(service.current),
    basket: () => show(old),
    platforms: () => platforms,
    // The first page holds the single old basket. Any cursor gives an empty page, which ends the
    // paging.
    purchasedBaskets: ({ cursor }) => (cursor ? [] : [show(old)]),
    basketCartLink: () => ({ __typename: 'BasketCartLink', link: service.link }),
    basketIngredientUpdate({ basket_recipe_ingredient_id: id, basket_ingredient }) {
      const ingredients = service.current.ingredients.map((line) =>
        line.basket_recipe_ingredient_id === id ? { ...line, ...basket_ingredient } : line,
      );
      // Replaces the basket instead of changing it in place, because a delayed response may still
      // hold the earlier object.
      service.current = { ...service.current, ingredients };
      return ingredients.find((line) => line.basket_recipe_ingredient_id === id);
    },
    basketUpdate({ basket_id, basket }) {
      // After a purchase the current basket is 'next', so another update of 'new' ends here and
      // reaches the client as a GraphQL error.
      if (basket_id !== service.current.basket_id) throw new Error('This basket was bought already');
      // Adds one entry per accepted request: the status if there is one, otherwise the shop's id.
      service.sent.push(basket.status ?? basket.platform_id);
      const platform = findPlatform(basket.platform_id) ?? service.current.platform;
      const changed = { ...service.current, platform, status: basket.status ?? service.current.status };
      // A purchase starts an empty basket without a shop, while the response still describes the
      // purchased one.
      service.current = changed.status === BasketStatus.Purchased ? fill('next', []) : changed;
      return changed;
    },
    basketAddRecipes({ basket }) {
      const ids = basket.recipes.map(({ recipe_id }: { recipe_id: string }) => recipe_id);
      const known = service.current.recipes.map(({ recipe }) => recipe.recipe_id);
      // Builds the basket anew from the ids, so all ingredients are ticked again, including those
      // that were unticked before.
      service.current = fill('new', [...known, ...ids], basket.platform_id);
      return show(service.current);
    },
    basketRemoveRecipe({ basket_recipe_id: id }) {
      const left = service.current.recipes.filter(({ basket_recipe_id }) => basket_recipe_id !== id);
      const ids = left.map(({ recipe }) => recipe.recipe_id);
      service.current = fill('new', ids, platformId);
      return show(service.current);
    },
    basketRemoveAllRecipes() {
      service.current = fill('new', [], platformId);
      return show(service.current);
    },
  };

  // The client is shared by everything that imports it. Without this, data cached by an earlier
  // run could answer queries in place of the simulated service.
  await graphqlClient.clearStore();
  graphqlClient.setLink(
    new ApolloLink(
      ({ operationName = '', variables }) =>
        new Observable((observer) => {
          // Turns the operation's name into the key of its handler and response:
          // 'GetCurrentBasket' becomes 'currentBasket', and 'BasketUpdate' becomes 'basketUpdate'.
          const field = operationName.replace(/^Get/, '').replace(/^./, (letter) => letter.toLowerCase());
          const isFailing = service.failing === field;
          // Cleared at once, so that a retry of the same operation succeeds.
          if (isFailing) service.failing = '';
          // Returns before the handler runs, so a silent service doesn't change its basket or
          // `sent`. The stored function lets `close` end the request later.
          if (service.isSilent) {
            service.hanging.push(() => observer.error(new TypeError('Failed to fetch')));
            return;
          }
          service.answered.push(field);
          try {
            if (service.refusing === field) throw new Error('No');
            // Thrown before the handler is called, so a failed request leaves the service's data
            // as it was.
            if (isFailing) throw new TypeError('Failed to fetch');
            // The handler runs when the request arrives, even if the response is delayed. A late
            // response therefore carries the state from the time of its request, and can be older
            // than one that was sent before it.
            const data = { [field]: operations[field]?.(variables) };
            const answer = () => {
              observer.next({ data });
              observer.complete();
            };
            // Delays apply only to operations for which the caller has put an array into `late`.
            // Calling the functions in a different order delivers the responses out of order.
            const delayedResponses = service.late[field];
            if (delayedResponses) delayedResponses.push(answer);
            else answer();
          } catch (error) {
            // A network failure ends the request itself, whereas a refusal is a normal response
            // with `errors`. The difference matters to `updateBasket`, which reloads the basket
            // only after GraphQL errors.
            if (isFailing) return observer.error(error);
            observer.next({ errors: [{ message: (error as Error).message }] });
            observer.complete();
          }
        }),
    ),
  );

  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: start.screen ?? 'Basket' }],
    families: [shoppingSaga],
    state: {
      Auth: { user: { user_id: 'ann', settings: [{ shopping: { preferred_platform_id: preferredId } }] } },
      Shopping: start.stored,
    },
  });
  const setOnline = (isInternetReachable: boolean) =>
    app.dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable } as never));
  setOnline(true);
  /** Closes the app abruptly, as a phone does. Pending requests get no response. */
  function close() {
    // The app stops first, so the errors of the hanging requests come only afterwards.
    app.stop();
    for (const end of service.hanging) end();
  }
  // `service` is the same object that the link reads. Read `service.current` anew after each
  // change, because the handlers replace it.
  return { ...app, service, setOnline, close };
}
