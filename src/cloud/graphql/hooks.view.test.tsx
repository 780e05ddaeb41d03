/*
 * Runs the query hooks in a browser against Apollo clients whose links answer with rxjs
 * observables instead of a network. The first tests render small components below an
 * `ApolloProvider` and read the results from their text. The tests of paged lists use the app's
 * own client: they set its link, open the list with `useCooks` and inspect the hook's current
 * value. That client is shared, so its store is cleared before each test. Mocks and collections at
 * module level are not reset, so each serves a single test.
 */
import { ApolloClient, ApolloLink, gql, InMemoryCache, type TypedDocumentNode } from '@apollo/client';
import { ApolloProvider } from '@apollo/client/react';
import { useState } from 'react';
import { Text } from 'react-native';
import { delay, delayWhen, NEVER, of, throwError } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useNoNullLazyQuery } from '@/cloud/unused/useNoNullLazyQuery';
import { renderHook } from '@/testing/renderHook';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { waitUntil } from '@/testing/waitUntil';
import { graphqlClient as appClient } from './client';
import type { Page } from './documents/cookingHistoryTypes';
import { createLazyQueryHook, createQueryHook } from './hooks';
import { useNoNullQuery } from './useNoNull';
import { usePagedQuery } from './usePagedQuery';

/**
 * The types allow null for the soup, its name and single steps, which gives the no-null hooks
 * something to remove.
 */
const GetSoup: TypedDocumentNode<
  { soup: { name: string | null; steps: ({ text: string } | null)[] } | null },
  { id: string }
> = gql`
  query GetSoup($id: ID!) {
    soup(id: $id) {
      name
      steps {
        text
      }
    }
  }
`;
const useGetSoupQuery = createQueryHook(GetSoup);
const useGetSoupLazyQuery = createLazyQueryHook(GetSoup);

/**
 * Each call creates a client with an empty cache. The id `none` gets a null soup, and other ids
 * get a soup with a null name.
 */
const client = () =>
  new ApolloClient({
    cache: new InMemoryCache(),
    link: new ApolloLink(({ variables: { id } }) =>
      of({ data: { soup: id === 'none' ? null : { __typename: 'Soup', name: null, steps: [] } } }),
    ),
  });

const onCompleted = vi.fn();
/**
 * Compares by identity, so an equal copy of the data would count as a second entry.
 */
const seen = new Set<unknown>();

function Soup() {
  const [count, setCount] = useState(0);
  const { data, loading } = useNoNullQuery(useGetSoupQuery, {
    variables: { id: '1' },
    freshness: 'stored',
    onCompleted,
  });
  // Defaults replace `undefined` but not null. If the null name got through, the text would be
  // `null 0 0` instead of `nameless 0 0`.
  const { name = 'nameless', steps = [] } = data.soup ?? {};
  // Skips the data shown while loading, which may be another object.
  if (!loading) seen.add(data);
  return <Text onPress={() => setCount(count + 1)}>{`${name} ${steps.length} ${count}`}</Text>;
}

test('a response has no nulls, stays the same object and is reported once', async () => {
  renderView(
    <ApolloProvider client={client()}>
      <Soup />
    </ApolloProvider>,
  );
  // The press changes only the count, which draws the component again with the same response.
  await page.getByText('nameless 0 0').click();
  await expect.element(page.getByText('nameless 0 1')).toBeVisible();
  expect(seen.size).toBe(1);
  expect(onCompleted).toHaveBeenCalledTimes(1);
});

const results: unknown[] = [];

function LaterSoup() {
  const [run, { data, called }] = useNoNullLazyQuery(useGetSoupLazyQuery);
  // Keeps what the promise of `run` returns, which is checked separately from the data that the
  // hook shows.
  const press = async () => results.push((await run({ variables: { id: 'none' } })).data);
  return <Text onPress={press}>{`${called} ${data.soup?.name}`}</Text>;
}

test('a lazy query only runs when requested', async () => {
  renderView(
    <ApolloProvider client={client()}>
      <LaterSoup />
    </ApolloProvider>,
  );
  await page.getByText('false undefined').click();
  await expect.element(page.getByText('true undefined')).toBeVisible();
  // The null soup is gone from the result. `toEqual` ignores undefined properties, so `{ soup:
  // undefined }` would pass as well.
  expect(results).toEqual([{}]);
});

const handleCompleted = vi.fn();

function FreshSoup() {
  const [run, { data }] = useGetSoupLazyQuery({ fetchPolicy: 'network-only', onCompleted: handleCompleted });
  return <Text onPress={() => run({ variables: { id: '1' } })}>{`Soup ${data?.soup?.name}`}</Text>;
}

test('each run sends a request if its policy says so, and cache changes don’t count as responses', async () => {
  const onRequest = vi.fn();
  const link = new ApolloLink(({ variables: { id } }) => {
    onRequest(id);
    // The delay leaves time for a render with `loading` set. `useHandlers` needs one between two
    // responses with the same variables, or its effect wouldn't run for the second.
    return of({ data: { soup: { __typename: 'Soup', name: 'Leek', steps: [] } } }).pipe(delay(1));
  });
  // This default would let the second run read the cache. `keepPolicy` in `useLazyQuery` must
  // override it, so that `network-only` still applies.
  const graphqlClient = new ApolloClient({
    cache: new InMemoryCache(),
    link,
    defaultOptions: { watchQuery: { nextFetchPolicy: 'cache-first' } },
  });
  renderView(
    <ApolloProvider client={graphqlClient}>
      <FreshSoup />
    </ApolloProvider>,
  );
  await page.getByText('Soup undefined').click();
  await page.getByText('Soup Leek').click();
  await vi.waitFor(() => expect(handleCompleted).toHaveBeenCalledTimes(2));
  expect(onRequest.mock.calls).toEqual([['1'], ['1']]);

  const soup = { __typename: 'Soup', name: 'Pea', steps: [] };
  // Changes the cache without a request. The text follows, but `loading` stays false, so
  // `onCompleted` isn't called a third time.
  graphqlClient.writeQuery({ query: GetSoup, variables: { id: '1' }, data: { soup } });
  await expect.element(page.getByText('Soup Pea')).toBeVisible();
  expect(handleCompleted).toHaveBeenCalledTimes(2);
});

function StoredSoup() {
  const { data } = useGetSoupQuery({ variables: { id: '1' }, freshness: 'currentLater' });
  return <Text>{`Soup ${data?.soup?.name}`}</Text>;
}

test('stored data is shown first, then reloaded when visible and when the user returns', async () => {
  // Fakes just the date. Timers stay real, so the link's delay and the polling of `expect` still
  // work.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  // Each request takes the next name: the reload after opening gets Leek, and the one after
  // returning gets Pea.
  const names = ['Leek', 'Pea'];
  const link = new ApolloLink(() =>
    of({ data: { soup: { __typename: 'Soup', name: names.shift(), steps: [] } } }).pipe(delay(1)),
  );
  const graphqlClient = new ApolloClient({ cache: new InMemoryCache(), link });
  const soup = { __typename: 'Soup', name: 'Old', steps: [] };
  // The hook must find data on its first render. Otherwise `wasStored` is false and no reload
  // follows the first paint.
  graphqlClient.writeQuery({ query: GetSoup, variables: { id: '1' }, data: { soup } });
  renderView(
    <ApolloProvider client={graphqlClient}>
      <StoredSoup />
    </ApolloProvider>,
  );
  await expect.element(page.getByText('Soup Leek')).toBeVisible();
  // Lets 61 seconds pass without waiting, so that the user returns after a while.
  vi.setSystemTime(Date.now() + 61_000);
  const seen = vi.spyOn(document, 'visibilityState', 'get');
  // Leaves and then returns. Mocking the getter fires no event, so each change is dispatched by
  // hand.
  for (const state of ['hidden', 'visible'] as const) {
    seen.mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
  }
  seen.mockRestore();
  await expect.element(page.getByText('Soup Pea')).toBeVisible();
});

const GetCooks: TypedDocumentNode<
  { cookingHistory: Page<{ cooking_history: { cooking_history_id: string }[] }> },
  { after?: string | null; type?: number }
> = gql`
  query GetCooks($after: String, $type: Int) {
    cookingHistory(after: $after, type: $type) {
      after
      has_more
      cooking_history {
        cooking_history_id
      }
    }
  }
`;

/**
 * A service with one cook per page. The cursor of a page is the id of its cook. Further pages take longer, or wait for
 * `release`.
 */
const serve = (cooks: readonly string[], release?: Promise<void>) =>
  new ApolloLink(({ variables: { after } }) => {
    // Without a cursor, `indexOf` gives -1 and the slice starts at 0. With `after` = `1` in `1, 2,
    // 3`, it starts at 1: the page holds `2`, and `has_more` is true because `3` is left.
    const [id = '', ...others] = cooks.slice(cooks.indexOf(after) + 1);
    const cook = { __typename: 'CookingHistory', cooking_history_id: id };
    const list = { after: id, has_more: others.length > 0, cooking_history: [cook] };
    const data = { cookingHistory: { __typename: 'CookingHistories', ...list } };
    // The first page ignores `release` and takes 10 ms. Later pages take 50 ms, so a reload
    // started together with one finishes first.
    return of({ data }).pipe(after && release ? delayWhen(() => release) : delay(after ? 50 : 10));
  });

/**
 * `serve` ignores `type`, so lists with different filters get the same cooks and cursors. `opened`
 * shows a stored list while it reloads.
 */
const useCooks = (type?: number) =>
  usePagedQuery(GetCooks, ({ cookingHistory }) => cookingHistory, {
    variables: { type },
    freshness: 'opened',
  });

function openCooks() {
  const pages = renderHook(startTestStore(), useCooks);
  // Returns undefined until there is a list, so polling it also waits for the first page.
  const getIds = () => pages.current.list?.cooking_history.map((cook) => cook.cooking_history_id);
  return { pages, getIds };
}

// Otherwise a list would open with the stored cooks of an earlier test.
beforeEach(() => appClient.clearStore());

test('a list that requests more as soon as a page has loaded gets the page after it', async () => {
  appClient.setLink(serve(['1', '2', '3']));
  const { pages, getIds } = openCooks();
  await expect.poll(getIds).toEqual(['1']);
  await pages.current.nextPage.load();
  // Follows without waiting for another render. With the cursor of the first page it would fetch
  // `2` again, and `3` would be missing.
  await pages.current.nextPage.load();
  await expect.poll(getIds).toEqual(['1', '2', '3']);
});

test('if the user reaches the end of a stored list while it is reloaded, the next page follows', async () => {
  appClient.setLink(serve(['1', '2', '3']));
  // Stores the first page, so the next line opens a list that has data and is still loading.
  await appClient.query({ query: GetCooks });
  const { pages, getIds } = openCooks();
  expect(pages.current).toMatchObject({ isLoading: true, list: { after: '1' } });
  await pages.current.nextPage.load();
  await expect.poll(getIds).toEqual(['1', '2']);
});

test('if the service has a new list while the next page is loading, the page after the new list follows', async () => {
  appClient.setLink(serve(['2', '1']));
  const { pages, getIds } = openCooks();
  await expect.poll(getIds).toEqual(['2']);
  appClient.setLink(serve(['3', '2', '1']));
  // The screen around the list reloads it.
  void appClient.query({ query: GetCooks, fetchPolicy: 'network-only' });
  // The shown list ends at `2`, and the page after that is `1`. Once the reload brings `3`, the
  // next page must be `2`. Adding the old page would give `3, 1`.
  await pages.current.nextPage.load();
  await expect.poll(getIds).toEqual(['3', '2']);
});

test('a list whose filter changes while the next page is loading continues, even if its cursors are the same', async () => {
  let respond = () => {};
  const release = new Promise<void>((resolve) => {
    respond = resolve;
  });
  appClient.setLink(serve(['1', '2', '3'], release));
  const { pages, getIds } = openCooks();
  await expect.poll(getIds).toEqual(['1']);
  // Not awaited, because this page can't arrive before `respond` is called.
  const nextPage = pages.current.nextPage.load();
  await waitUntil(() => pages.current.isLoading);
  // Switches the filter while the old page is pending. The new list also starts with `1`, so its
  // cursor can't tell the two lists apart.
  pages.redraw(() => useCooks(1));
  await waitUntil(getIds);
  // The new list is short and reports its end only once.
  const end = pages.current.nextPage.load();
  respond();
  // The load of the old list must settle too, or the test would hang here. Its page must not
  // appear as a second `2`.
  await Promise.all([end, nextPage]);
  await expect.poll(getIds).toEqual(['1', '2']);
});

test('a list that is loading again after a failure shows only one sign of that', async () => {
  appClient.setLink(new ApolloLink(() => throwError(() => new TypeError('Failed to fetch'))));
  const { pages } = openCooks();
  await expect.poll(() => pages.current.failure).toMatchObject({ isRetrying: false });
  // This request neither answers nor fails, so the retry stays in progress while both signs are
  // checked. The link must be in place before `onRetry` sends the request.
  appClient.setLink(new ApolloLink(() => NEVER));
  pages.current.failure?.onRetry();
  await expect.poll(() => pages.current.failure).toMatchObject({ isRetrying: true });
  expect(pages.current.isRefreshing).toBe(false);
});
