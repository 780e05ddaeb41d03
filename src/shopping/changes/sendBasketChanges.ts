import { CombinedGraphQLErrors } from '@apollo/client/errors';
import { graphqlClient } from '@/cloud/graphql/client';
import {
  BasketIngredientUpdateDocument,
  BasketRemoveRecipeDocument,
} from '@/cloud/graphql/documents/baskets';
import { TIME_LIMIT_MS } from '@/cloud/rest/http';
import { i18n } from '@/i18n/i18n';
import { loadCurrentBasket } from '@/shopping/updateBasket';
import { getStore } from '@/state/access/store';
import { getUserId } from '@/state/auth/getUserId';
import { actions, type BasketChanges, hasBasketChangesSelector } from '@/state/shopping/slice';
import { toasts } from '@/ui/design/toast/toasts';
import { includesBasketChanges } from './applyBasketChanges';

/**
 * Whether the service has refused a change for good. "Unauthorized" doesn't count: it only means that the access token
 * is no longer valid.
 */
const isRefusal = (error: unknown) =>
  CombinedGraphQLErrors.is(error) && !error.errors.some(({ message }) => message === 'Unauthorized');

/**
 * Half of the usual time limit for a request. A stalled request delays the next attempt, and users who want to open the
 * shop wait for both.
 */
const context = { timeLimitMs: TIME_LIMIT_MS / 2 };

async function send(changes: BasketChanges): Promise<void> {
  const { ticks, removed } = changes;
  // Wait until all requests have ended. Otherwise a late request could undo a newer change.
  const results = await Promise.allSettled([
    ...Object.entries(ticks).map(([basket_recipe_ingredient_id, selected]) => {
      const variables = { basket_recipe_ingredient_id, basket_ingredient: { selected } };
      return graphqlClient.mutate({ mutation: BasketIngredientUpdateDocument, variables, context });
    }),
    ...Object.keys(removed).map((basket_recipe_id) => {
      const variables = { basket_recipe_id };
      return graphqlClient.mutate({ mutation: BasketRemoveRecipeDocument, variables, context });
    }),
  ]);
  const failures = results.flatMap((answer) => (answer.status === 'rejected' ? [answer.reason] : []));
  for (const failure of failures) if (!isRefusal(failure)) throw failure;
  const basket = await loadCurrentBasket(graphqlClient);
  getStore().dispatch(actions.removeConfirmedChanges(changes));
  // Report an error only if the basket differs from what the user wants. A refusal usually means that another phone has
  // already removed the recipe with its ingredients.
  if (failures.length > 0 && basket && !includesBasketChanges(basket, changes)) {
    toasts.show({
      type: 'custom',
      text1: i18n.t('screens:basket.notChanged'),
      text2: i18n.t('error.somethingWentWrong'),
      props: { type: 'error', icon: 'caution' },
    });
  }
}

async function sendAll(): Promise<void> {
  for (;;) {
    const state = getStore().getState();
    if (!hasBasketChangesSelector(state)) return;
    await send(state.Shopping);
  }
}

/**
 * The attempt to send changes that is running now, and the user who started it. After another user has signed in, it is
 * ignored.
 */
let running: { userId: string | undefined; end: Promise<void> } | undefined;

/**
 * Sends all of the user's changes to the basket. Resolves when the service has them, and fails if it doesn't respond.
 */
export function sendBasketChanges(): Promise<void> {
  const userId = getUserId();
  if (running && running.userId === userId) return running.end;
  const own = { userId, end: sendAll() };
  running = own;
  const finish = () => {
    if (running === own) running = undefined;
  };
  own.end.then(finish, finish);
  return own.end;
}

/**
 * Call this before an action that needs all changes to be sent. Retries once, because an attempt that is already
 * running may use a network connection that no longer exists.
 */
export const ensureBasketChangesSent = (): Promise<void> => sendBasketChanges().catch(sendBasketChanges);
