import { ApolloLink, Observable } from '@apollo/client';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { graphqlClient } from '@/cloud/graphql/client';
import { initialExclusionState } from '@/state/wifi/exclusion';
import { ClientStatus } from '@/state/wifi/types';
import { holdTimers } from '@/testing/holdTimers';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderApp } from '@/testing/renderApp';
import { waitUntil } from '@/testing/waitUntil';

const { getEvents, logEvent } = recordAnalytics();

await import('./Home');

type Variables = Record<string, unknown>;
type Component = { __typename: string; order: number; [content: string]: unknown };

const greeting = (text: string): Component => ({
  __typename: 'GreetingComponent',
  order: 1,
  greeting: { __typename: 'Greeting', image: null, greeting: text, wording: 'What is for lunch?' },
});

const banner = (order: number, header = `Banner ${order}`): Component => ({
  __typename: 'BannerComponent',
  order,
  banner: {
    __typename: 'Banner',
    banner_id: `${order}-${header}`,
    variant: 'large',
    image: null,
    header,
    body: 'News',
    action: null,
  },
});

const trailer = (order: number): Component => ({ __typename: 'TrailerComponent', order, recipe: null });

/**
 * Pages of the feed, keyed by the cursor that the app sends to request them. The first page is requested without a
 * cursor.
 */
type Pages = Record<string, Component[]>;

/** Simulates a cloud that returns these pages. */
function serve(pages: Pages) {
  const service = {
    pages,
    sent: [] as { name: string; variables: Variables }[],
    refuses: undefined as string | undefined,
  };
  const names = Object.keys(pages);
  const responses: Record<string, (variables: Variables) => object> = {
    GetHomeFeed({ after }) {
      const name = String(after ?? 'first');
      const next = names[names.indexOf(name) + 1] ?? null;
      const data = service.pages[name];
      return { homeFeed: { __typename: 'HomeFeed', after: next, has_more: next !== null, total: 9, data } };
    },
    GetHomeFeedGreetingAndStories: () => ({ greeting: greeting('Good evening, <name>!'), stories: null }),
  };
  graphqlClient.setLink(
    new ApolloLink(
      ({ operationName = '', variables }) =>
        new Observable((observer) => {
          service.sent.push({ name: operationName, variables });
          // Respond asynchronously, as a real service does.
          setTimeout(() => {
            if (service.refuses === (variables.after ?? 'first')) return observer.error(new Error('Refused'));
            observer.next({ data: responses[operationName]?.(variables) as Variables });
            observer.complete();
          });
        }),
    ),
  );
  return service;
}

const openHome = (state = {}) =>
  renderApp({
    routes: [{ name: 'Main', params: { screen: 'Home' } }],
    state: {
      Auth: { user: { user_id: 'ann', first_name: 'Ann' } },
      Network: { netInfo: { isInternetReachable: true } as never },
      ...state,
    },
  });

const text = (content: string) => page.getByText(content, { exact: true });

beforeEach(async () => {
  await page.viewport(390, 844);
  await graphqlClient.clearStore();
  logEvent.mockClear();
});

/** Returns the distance between the cards of two banners, in pixels. */
function distance(above: string, below: string): number {
  const cardOf = (header: string) => {
    let card = text(header).element();
    while (card.parentElement && getComputedStyle(card).borderRadius !== '16px') card = card.parentElement;
    return card.getBoundingClientRect();
  };
  return cardOf(below).top - cardOf(above).bottom;
}

test('the feed greets the user by name, keeps its spacing, and logs each visible component once', async () => {
  await page.viewport(390, 2000);
  serve({ first: [greeting('Good morning, <name>!'), banner(2), trailer(3), banner(4), banner(5)] });
  await openHome();
  await expect.element(text('Good morning, Ann!')).toBeVisible();
  await expect.element(text('Banner 5')).toBeVisible();
  // The trailer has no content here, so it only adds its own spacing.
  expect(distance('Banner 2', 'Banner 4')).toBe(40 + 48);
  expect(distance('Banner 4', 'Banner 5')).toBe(48);
  await waitUntil(() => getEvents('general.impression').length >= 4);
  expect(getEvents('general.impression')).toMatchObject([
    { component_name: 'feed_banner', component_index: 1 },
    { component_name: 'feed_trailer', component_index: 2 },
    { component_name: 'feed_banner', component_index: 3 },
    { component_name: 'feed_banner', component_index: 4 },
  ]);
});

/** Pulls the list down with a finger to refresh it. */
async function pull(target = text('Good morning, Ann!').element()) {
  const touch = (type: string, pageY: number) => {
    const touches = [new Touch({ identifier: 1, target, pageX: 9, pageY, clientX: 9, clientY: pageY })];
    const ended = type === 'touchend';
    const init = { bubbles: true, cancelable: true, touches: ended ? [] : touches, changedTouches: touches };
    target.dispatchEvent(new TouchEvent(type, init));
  };
  touch('touchstart', 100);
  touch('touchmove', 300);
  await expect.element(page.getByRole('status')).toBeVisible();
  touch('touchend', 300);
}

test('pulling the list down reloads the first page, keeps the later pages, and loads further pages from there', async () => {
  const hello = greeting('Good morning, <name>!');
  const service = serve({ first: [hello, banner(2)], second: [banner(3)], third: [banner(4)] });
  const listRequestedPages = () => service.sent.map(({ variables }) => variables.after ?? 'first');
  await openHome();
  await expect.element(text('Banner 4')).toBeInTheDocument();
  expect(listRequestedPages()).toEqual(['first', 'second', 'third']);

  service.pages.first = [hello, { ...hello, order: 2 }];
  service.pages.third = [banner(4, 'The newest')];
  await pull();
  await expect.element(text('The newest')).toBeInTheDocument();
  await expect.element(text('Banner 3')).toBeInTheDocument();
  expect(text('Banner 2').query()).toBeNull();
  expect(listRequestedPages()).toEqual(['first', 'second', 'third', 'first', 'second', 'third']);
  const times = new Set(service.sent.slice(3).map(({ variables }) => variables.timestamp));
  expect(times.size).toBe(1);
});

test('a failed refresh removes nothing, and a failed first load can be repeated', async () => {
  const hello = greeting('Good morning, <name>!');
  const filling = [2, 3, 4].map((order) => banner(order));
  const service = serve({ first: [hello, ...filling], second: [banner(5)] });
  service.refuses = 'first';
  await openHome();
  await expect.element(page.getByText(/^Something went wrong/)).toBeVisible();
  service.refuses = undefined;
  await pull(page.getByText(/^Something went wrong/).element());
  await expect.element(text('Banner 5')).toBeInTheDocument();

  service.refuses = 'first';
  await pull();
  await waitUntil(() => service.sent.length === 4);
  await expect.element(text('Banner 5')).toBeInTheDocument();
});

test('scrolling retries a next page that failed to load', async () => {
  const hello = greeting('Good morning, <name>!');
  const service = serve({ first: [hello, ...[2, 3, 4].map((order) => banner(order))], second: [banner(5)] });
  service.refuses = 'second';
  await openHome();
  await waitUntil(() => service.sent.length === 2);
  service.refuses = undefined;
  text('Banner 4').element().scrollIntoView();
  await expect.element(text('Banner 5')).toBeInTheDocument();
});

test('the greeting is updated every half an hour', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  serve({ first: [greeting('Good morning, <name>!')] });
  await openHome();
  await expect.element(text('Good morning, Ann!')).toBeVisible();
  vi.advanceTimersByTime(1_800_000);
  await expect.element(text('Good evening, Ann!')).toBeVisible();
});

test('two seconds after the feed has loaded, a review is requested, even while more pages load', async () => {
  const releaseTimers = holdTimers(2000);
  serve({ first: [greeting('Good morning, <name>!')], second: [banner(2)] });
  await openHome({
    App: { deviceInfo: { FIRST_INSTALL_TIME: 1 } },
    AppRating: { coreTasksAccomplished: { cookingSessionStarted: 3 } },
  });
  await expect.element(text('Banner 2')).toBeInTheDocument();
  const getAttempts = () => getEvents('app_rating.rating_attempt.failed');
  expect(getAttempts()).toEqual([]);
  releaseTimers();
  await expect.poll(getAttempts).toMatchObject([{ error: 'rating_not_available' }]);
});

test('a banner’s button opens its target, and the press is logged', async () => {
  const action = (type: string, link: string) => ({ __typename: 'BannerAction', type, link, text: link });
  const withAction = (order: number, ...[type, link]: [string, string]) => {
    const { banner: content, ...rest } = banner(order);
    return { ...rest, banner: { ...(content as object), action: action(type, link) } };
  };
  await page.viewport(390, 2000);
  serve({
    first: [
      withAction(1, 'route', 'Nowhere'),
      withAction(2, 'deep_link', 'basket'),
      withAction(3, 'route', 'Cook Control'),
    ],
  });
  const { getScreen } = await openHome();
  const press = (name: string) => page.getByRole('button', { name }).click();
  await press('Nowhere');
  expect(getScreen()).toBe('HomeMain');
  await press('Cook Control');
  await expect.poll(getScreen).toBe('CookControlMain');
  await page.getByRole('tab', { name: 'Home' }).click();
  await press('basket');
  await expect.poll(getScreen).toBe('Basket');
  const clicked = getEvents('general.click').map((click) => click?.component_content);
  expect(clicked).toEqual(['Banner 1News', 'Banner 3News', 'Banner 2News']);
});

test('"Reconnect" also connects appliances that were excluded from the cloud connection', async () => {
  serve({ first: [greeting('Hello!')] });
  const { getState, actions } = await openHome({
    Wifi: {
      clientStatus: ClientStatus.DISCONNECTED,
      exclusionState: { ...initialExclusionState, excludedDeviceIds: ['oven'] },
    },
  });
  await text('Cloud Connection Failed').click();
  await page.getByRole('button', { name: 'reconnect' }).click();
  await waitUntil(() => actions.some(({ type }) => type === 'WIFI_CONNECT_CLIENT'));
  expect(getState().Wifi.exclusionState.excludedDeviceIds).toEqual([]);
});
