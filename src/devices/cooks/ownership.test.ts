/*
 * Checks hasFullAccess with an Apollo link that answers from a list, which the test changes
 * between the calls. The card's query and the access check share one Apollo cache, so the order of
 * the steps matters: each check starts from what the earlier answers have left there.
 */
import { ApolloLink, Observable } from '@apollo/client';
import { expect, test } from 'vitest';
import { graphqlClient } from '@/cloud/graphql/client';
import { GetSessionsCookingHistoryDocument } from '@/cloud/graphql/documents/cookingHistory';
import { startTestStore } from '@/testing/testStore';
import { hasFullAccess } from './ownership';

const writeEntry = (user_id: string) => ({
  __typename: 'SessionCookingHistory',
  session_cooking_history_id: 'roast',
  cooking_history_id: 'entry',
  cooking_history: null,
  user: null,
  profile: null,
  user_id,
  created_by: user_id,
  created_at: '2026-01-01T18:00:00.000Z',
});

test('a guest’s cook belongs to the guest, even if an earlier query didn’t find it in the history', async () => {
  let entries: object[] = [];
  await graphqlClient.clearStore();
  graphqlClient.setLink(
    new ApolloLink(
      () =>
        new Observable((observer) => {
          observer.next({ data: { sessionsCookingHistory: entries } });
          observer.complete();
        }),
    ),
  );
  const { run } = startTestStore({
    state: { Auth: { user: { user_id: 'ann' } }, Device: { uniqueDevices: { hub: { category_id: '3' } } } },
  });
  const checkAccess = () => run(() => hasFullAccess({ sessionId: 'roast', deviceId: 'hub' })).toPromise();
  const card = { query: GetSessionsCookingHistoryDocument, variables: { session_id: 'roast' } };
  // Puts an empty answer into the cache. It names no user, so the checks below must go on to ask
  // the link.
  await graphqlClient.query(card);
  // Ann may end the cook as long as the history doesn't name who has started it, because she owns the hub.
  expect(await checkAccess()).toBe(true);
  entries = [writeEntry('nora')];
  expect(await checkAccess()).toBe(false);
  // The link would now answer with nothing, but the cache still holds the entry with 'nora' from
  // the previous check. fetchCookStart returns a cached entry that has a user_id without a
  // request, so owning the hub doesn't count.
  entries = [];
  expect(await checkAccess()).toBe(false);
});
