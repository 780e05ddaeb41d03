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
import { actions, hasChangesSelector, type ListChanges } from '@/state/shopping/slice';
import { toasts } from '@/ui/design/toast/toasts';
import { isAsChanged } from './applyChanges';

/** Without a valid token the service says nothing about what was asked. */
const isRefusal = (error: unknown) =>
  CombinedGraphQLErrors.is(error) && !error.errors.some(({ message }) => message === 'Unauthorized');

/** What hangs keeps the next try waiting, and a person who wants to shop for both. */
const context = { timeLimitMs: TIME_LIMIT_MS / 2 };

async function send(changes: ListChanges): Promise<void> {
  const { ticks, removed } = changes;
  // All of them, as one that comes late must not undo what is sent after it.
  const answers = await Promise.allSettled([
    ...Object.entries(ticks).map(([basket_recipe_ingredient_id, selected]) => {
      const variables = { basket_recipe_ingredient_id, basket_ingredient: { selected } };
      return graphqlClient.mutate({ mutation: BasketIngredientUpdateDocument, variables, context });
    }),
    ...Object.keys(removed).map((basket_recipe_id) => {
      const variables = { basket_recipe_id };
      return graphqlClient.mutate({ mutation: BasketRemoveRecipeDocument, variables, context });
    }),
  ]);
  const failures = answers.flatMap((answer) => (answer.status === 'rejected' ? [answer.reason] : []));
  for (const failure of failures) if (!isRefusal(failure)) throw failure;
  const basket = await loadCurrentBasket(graphqlClient);
  getStore().dispatch(actions.forgetChanges(changes));
  // Mostly another phone was quicker: a recipe that is gone has no ingredients to tick.
  if (failures.length > 0 && basket && !isAsChanged(basket, changes)) {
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
    if (!hasChangesSelector(state)) return;
    await send(state.Shopping);
  }
}

/** Whoever has begun it may have left, and theirs is no answer to the next person. */
let running: { userId: string | undefined; end: Promise<void> } | undefined;

/** Ends when the service knows all that was changed in the list, and fails where it doesn't answer. */
export function sendChanges(): Promise<void> {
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

/** For what comes after the changes. A try that was under way may have begun in a network that is gone by now. */
export const finishChanges = (): Promise<void> => sendChanges().catch(sendChanges);
