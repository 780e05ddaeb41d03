/*
 * Sets up the cook history screen for tests, with an Apollo link in memory in place of the
 * network. createCook builds the records, and openHistory answers the client's queries from them
 * and then renders the app. The link is installed on the shared graphqlClient, so it stays there
 * until something replaces it. The returned service object is live: requests read service.own when
 * they arrive and append their cursor to service.asked.
 */
import { ApolloLink, Observable } from '@apollo/client';
import { graphqlClient } from '@/cloud/graphql/client';
import { renderApp } from '@/testing/renderApp';

const createUser = (name: string) => ({
  user: { __typename: 'User', display_name: name, first_name: name, last_name: 'Roy', picture: null },
  profile: { __typename: 'Profile', username: name.toLowerCase(), display_picture: null },
  user_id: name,
});

interface Cook {
  type: number;
  model_number: string;
  data: object | string;
  hoursAgo?: number;
  /** Names of the users who joined the cook. */
  with?: string[];
}

/**
 * Builds one record in the shape that the queries return. A string in data is passed on as it is,
 * so a test can supply text that isn't valid JSON, while an object is serialized. With hoursAgo =
 * 1.5, created_at lies 5,400,000 ms before now. Give each cook its own id when a test uses
 * several, because the default is the same for all and the ids of joined users are built from it,
 * such as "cook-Ann".
 */
export const createCook = (
  { type, model_number, data, hoursAgo = 1, with: people = [] }: Cook,
  id = 'cook',
) => ({
  __typename: 'CookingHistory',
  cooking_history_id: id,
  type,
  model_number,
  data: typeof data === 'string' ? data : JSON.stringify(data),
  created_at: new Date(Date.now() - hoursAgo * 3_600_000).toISOString(),
  created_by: null,
  updated_at: null,
  updated_by: null,
  ...createUser('Ann'),
  cooking_history_users: people.map((name) => ({
    __typename: 'CookingHistoryUser',
    cooking_history_user_id: `${id}-${name}`,
    status: 'JOINED',
    ...createUser(name),
  })),
});
type Written = ReturnType<typeof createCook>;
type State = NonNullable<Parameters<typeof renderApp>[0]['state']>;

const PAGE = 20;

/**
 * Opens the history on a fake in-memory server with these cooks, newest first. `own` are the user's own cooks, `joined`
 * are other users' cooks that the user has joined. `state` sets slices of the app's state.
 */
export async function openHistory(own: Written[], joined: Written[] = [], state: State = {}) {
  // The client is shared between tests, so cached results of an earlier one must go before the app
  // renders, or they could answer its queries.
  await graphqlClient.clearStore();
  const service = { own, asked: [] as (string | undefined)[] };
  // The cursor is the index of the next cook, as text. With 45 cooks, no cursor gives cooks 0 to
  // 19 and "20", "20" gives 20 to 39 and "40", and "40" gives the last five with a null cursor.
  // Exactly 20 cooks make a single page, as 20 < 20 is false.
  const pageOf = (after = '0') => {
    const end = Number(after) + PAGE;
    const has_more = end < service.own.length;
    return { after: has_more ? String(end) : null, has_more, list: service.own.slice(Number(after), end) };
  };
  // Keys must equal the operation names of the app's queries, since the link looks up its answers
  // by them.
  const responses: Record<string, (variables: { after?: string }) => object> = {
    GetCookingHistory({ after }) {
      service.asked.push(after);
      const { list, ...page } = pageOf(after);
      return { cookingHistory: { __typename: 'CookingHistories', ...page, cooking_history: list } };
    },
    GetCookingHistoryUsers: () => ({
      cookingHistoryUsers: {
        __typename: 'CookingHistoryUsers',
        after: null,
        has_more: false,
        total: joined.length,
        cooking_history_users: joined.map((cook) => ({
          __typename: 'CookingHistoryUser',
          cooking_history_user_id: `${cook.cooking_history_id}-me`,
          status: 'JOINED',
          cooking_history: cook,
          created_at: cook.created_at,
          ...createUser('Me'),
        })),
      },
    }),
    GetBasicProfiles: () => ({ profiles: [] }),
  };
  // Must happen before renderApp, so that the first queries of the screen already reach this link.
  // An operation without an entry gets a GraphQL error that names it, which makes a missing answer
  // visible instead of leaving the query pending.
  graphqlClient.setLink(
    new ApolloLink(
      ({ operationName = '', variables }) =>
        new Observable((observer) => {
          const data = responses[operationName]?.(variables);
          observer.next(data ? { data } : { errors: [{ message: `No answer to ${operationName}` }] });
          observer.complete();
        }),
    ),
  );
  // A slice given in state replaces the default slice of the same name as a whole. A test that
  // passes Auth must therefore include the user too if it needs one.
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'CookingHistory' }],
    state: {
      Network: { netInfo: { isInternetReachable: true } as never },
      Auth: { user: { user_id: 'me', first_name: 'Lou', last_name: 'Roy' } },
      ...state,
    },
  });
  return { ...app, service };
}
